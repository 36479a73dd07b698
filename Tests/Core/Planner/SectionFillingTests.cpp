#include "Planner/SectionFilling.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

/** Fills the sections; tracks are as important as their place says. Returns where each plays, and all notes. */
static std::string fill (const PlannerMaterial& material, const std::vector<SectionOutline>& outlines)
{
    auto state = material.startBuild();
    std::vector<double> priorities;
    for (std::size_t i = 0; i < state.lanes.size(); ++i)
        priorities.push_back (static_cast<double> (i));

    fillThinSections (material.input,
                      makeSections (outlines),
                      priorities,
                      { 0, false, 0, true, FillFlags (state.lanes.size()) },
                      material.context,
                      state.lanes,
                      state.notes);

    return outcomeOf (state);
}

TEST (SectionFilling, FillsWhatTheEnergyAsksFor)
{
    PlannerMaterial material (32);
    material.addTrack ("bass", "Bass", playsIn ({ { 5, 32 } }));
    material.addTrack ("harm", "Pad", playsIn ({ { 5, 32 } }));
    material.addTrack ("harm", "Keys", playsIn ({ { 17, 32 } }));
    material.addTrack ("fx", "Noise", playsIn ({ { 17, 32 } }));

    EXPECT_EQ (fill (material, { { "verse", 8, 2 }, { "breakdown", 8, 100 }, { "drop", 16, 2 } }),
               "1-32\n5-32\n1-8 17-32\n17-32\n"
               "good | 2 tracks join the verse | The section from bar 1 was thinner than the template intends. Added: "
               "Bass and Keys, each with material from a place where it really sounds.\n");
}

TEST (SectionFilling, SaysWhenThereWasNothingToAdd)
{
    PlannerMaterial material (16);
    material.addTrack ("bass", "Bass", playsAlways());

    EXPECT_EQ (fill (material, { { "verse", 16, 100 } }),
               "1-16\nwarn | The front part stays as it was | No track could be switched on: either everything already "
               "sounds full enough, or moving material is turned off.\n");
}

TEST (SectionFilling, RescuesSilentSectionsWithAMelodicTrack)
{
    PlannerMaterial material (32);
    material.addTrack ("perc", "Hat", playsIn ({ { 17, 32 } }));
    material.addTrack ("harm", "Pad", playsIn ({ { 17, 32 } }));

    EXPECT_EQ (fill (material, { { "outro", 8, -1 }, { "verse", 8, -1 }, { "drop", 16, -1 } }),
               "17-32\n1-32\n"
               "good | 1 track joins the verse | The section from bar 9 was thinner than the template intends. Added: "
               "Pad, each with material from a place where it really sounds.\n");

    material.context.allowMove = false;
    EXPECT_NE (fill (material, { { "outro", 8, -1 }, { "verse", 8, -1 }, { "drop", 16, -1 } })
                   .find ("17-32\n17-32\nwarn | Section stays silent | verse from bar 9 has no track that sounds there "
                          "or could borrow material.\n"),
               std::string::npos);
}
