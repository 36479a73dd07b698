#include "Planner/FillsBeforeDrops.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (FillsBeforeDrops, FillsAreNamedSoAndPlayOnlyNowAndThen)
{
    struct Case
    {
        std::string role, name;
        int activeBars;
        bool isFill;
    };

    for (const auto& [role, name, activeBars, isFill] : { Case { "perc", "Tom Fill 2", 8, true },
                                                          { "perc", "Tom Fill 2", 9, false },
                                                          { "drums", "SnareRolls", 3, true },
                                                          { "fx", "Build3b", 3, true },
                                                          { "fx", "Rebuilding", 3, false },
                                                          { "harm", "Riser", 3, false } })
    {
        SCOPED_TRACE (role + " " + name + " " + std::to_string (activeBars));
        PlannerMaterial material (32);
        material.addTrack (role, name, playsIn ({ { 1, activeBars } }));

        EXPECT_EQ (collectFillFlags (material.input.tracks, true), FillFlags { isFill });
        EXPECT_EQ (collectFillFlags (material.input.tracks, false), FillFlags { false });
    }
}

TEST (FillsBeforeDrops, LongestPassagesTakeTurnsBeforeTheDrops)
{
    PlannerMaterial material (64);
    material.addTrack ("drums", "Fill A", playsIn ({ { 9, 12 }, { 17, 17 }, { 25, 28 } }));
    material.addTrack ("fx", "Riser", playsIn ({ { 33, 40 } }));
    material.addTrack ("fx", "Build", playsIn ({ { 1, 2 } }));
    material.addTrack ("perc", "Perc Fill", playsIn ({}));
    auto state = material.startBuild();
    state.breakdownLead = 2;

    const auto sections = makeSections (
        { { "buildup", 8, 50 }, { "drop", 8, 90 }, { "drop", 8, 90 }, { "break", 2, 40 }, { "drop", 38, 90 } });
    moveFillsBeforeDrops (material.input, sections, FillFlags (4, true), material.context, state);

    EXPECT_EQ (playedBars (state.lanes[0]), "5-8 25-26");
    EXPECT_EQ (state.lanes[0].sourceBarAt (5), 9);
    EXPECT_EQ (state.lanes[0].sourceBarAt (25), 27) << "a short section gets the end of the passage";
    EXPECT_EQ (playedBars (state.lanes[1]), "1-8 25-26");
    EXPECT_EQ (playedBars (state.lanes[2]), "1-2") << "the breakdown needs this track";
    EXPECT_EQ (
        allNotes (state.notes),
        "good | Build stays where the breakdown needs it | The track carries or announces the breakdown. Pulling "
        "it before the drops would leave a message standing that is no longer true.\n"
        "good | Perc Fill has no continuous passage | The track looks like a fill but sounds in no bar. It stays "
        "as it was.\n"
        "good | 2 fills move before the drops | Fill A and Riser: the track's longest passage now ends on the "
        "last bar before each drop instead of sitting in the drop. If the track has several passages of the same "
        "length, they take turns from drop to drop.\n");
}

TEST (FillsBeforeDrops, FillsStayWhereTheyCannotMove)
{
    PlannerMaterial material (32);
    material.addTrack ("drums", "Fill", playsIn ({ { 9, 12 } }));
    const auto move = [&] (const std::vector<FittedSection>& sections)
    {
        auto state = material.startBuild();
        moveFillsBeforeDrops (material.input, sections, { true }, material.context, state);
        EXPECT_EQ (playedBars (state.lanes[0]), "9-12");
        return state.notes;
    };

    const auto withoutDrop = makeSections ({ { "drop", 16, 90 }, { "drop", 8, 90 }, { "outro", 8, 20 } });
    const auto withDrop = makeSections ({ { "buildup", 16, 50 }, { "drop", 16, 90 } });

    ASSERT_EQ (move (withoutDrop).size(), 1u);
    EXPECT_EQ (move (withoutDrop)[0].title, "Fill finds no drop it fits before");

    material.context.allowMove = false;
    EXPECT_TRUE (move (withDrop).empty());
}
