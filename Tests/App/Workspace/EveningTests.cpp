#include "App/Support/TestWorkspace.h"
#include "Shelf/CardTexts.h"
#include "Support/CapturedLog.h"
#include "Support/SongFiles.h"

#include <gtest/gtest.h>

/** Everything that the user could tell two shelves apart by, one card a line. */
static std::vector<std::string> shelfOf (const Workspace& workspace)
{
    const auto& state = workspace.shelf.getState();
    std::vector<std::string> lines { "card " + std::to_string (state.shownIndex) + " shown, sections "
                                     + sectionLengthsText (state.handPlan.lengths).toStdString() };

    for (const auto& card : state.cards)
    {
        juce::String sound;

        for (const auto& clip : card.version.clips)
            sound << (int) clip.track << " " << clip.fromBar << "-" << clip.toBar << " " << clip.sourceStart << " "
                  << clip.gain << ";";

        const auto edits = juce::JSON::toString (writeGestureOverrides (card.gestureOverrides), true);
        const auto dice = juce::String (card.wild ? "wild " : "") + (card.rolled ? "rolled " : "");
        lines.push_back ((card.title() + ": " + dice + recipeText (card) + ", sounds like "
                          + juce::String::toHexString (sound.hashCode64()) + ", edits " + edits)
                             .toStdString());
    }

    return lines;
}

/** Switches off the filter sweeps of the first track that has any. */
static void switchSweepOff (Workspace& workspace)
{
    for (int track = 0; workspace.shelf.shownGestureOverrides().empty() && track < 8; ++track)
        workspace.view.arrangeView.onGestureToggled (track, {}, "filter", false);
}

/** Moves the first boundary that can give way by four bars. */
static void moveBoundary (Workspace& workspace)
{
    auto& ruler = workspace.view.arrangeView.getRuler();
    const auto& sections = workspace.shelf.shownVersion()->sections;
    const auto roomy =
        std::find_if (sections.begin() + 1, sections.end(), [] (auto& section) { return section.bars >= 8; });

    ruler.onBoundaryMoved (ruler.getPlanGeneration(), (int) (roomy - sections.begin()), roomy->startBar + 4);
}

TEST (Evening, EveryStepCanBeTakenBackAndTheShelfIsThereTheNextDay)
{
    const TemporaryFolder home;
    const CapturedLog log;
    const auto files = writeSong (home.file ("Song"), 8);
    std::vector<std::string> lastShelf;

    {
        TestWorkspace program (home);
        auto& workspace = program.workspace;
        auto& arrange = workspace.view.arrangeView;
        auto& bar = arrange.getVersionBar();
        const auto& shelf = workspace.shelf.getState();

        workspace.view.setSize (1440, 900);
        ASSERT_EQ (program.load (files), "");
        EXPECT_EQ (shelf.shownIndex, 0);
        arrange.getSideDock().controls.onFilterSweepChanged (true);
        arrange.onVersionChosen (2);
        switchSweepOff (workspace);

        const auto firstShelf = shelfOf (workspace);
        const auto builtCards = shelf.cards.size();
        ASSERT_FALSE (shelf.cards.at (1).gestureOverrides.empty());

        for (int roll = 0; roll < 3; ++roll)
            bar.onNewSimilarVersion();

        bar.onNewWildVersion();
        EXPECT_EQ (shelf.cards.size(), builtCards + 4);
        EXPECT_TRUE (shelf.shownCard()->wild);
        EXPECT_TRUE (bar.getLocalBounds().contains (bar.getCardBounds (shelf.shownIndex)));
        EXPECT_FALSE (arrange.getRuler().isBoundaryEditable());

        arrange.onVersionChosen (2);
        moveBoundary (workspace);
        EXPECT_EQ (shelf.shownIndex, 2);
        EXPECT_TRUE (bar.getLocalBounds().contains (bar.getCardBounds (2)));
        EXPECT_EQ (shelf.cards.size(), builtCards);
        EXPECT_EQ (arrange.getRuler().getMovedBoundaries().size(), 1u);

        bar.onDeleteVersion (1);
        EXPECT_EQ (shelf.shownIndex, 1);

        for (int step = 0; step < 6; ++step)
            EXPECT_TRUE (arrange.onUndo()) << step;

        EXPECT_EQ (shelfOf (workspace), firstShelf);
        EXPECT_FALSE (arrange.onUndo());

        moveBoundary (workspace);
        bar.onNewSimilarVersion();
        switchSweepOff (workspace);
        lastShelf = shelfOf (workspace);
    }

    TestWorkspace program (home);
    program.workspace.openFirstSong();
    ASSERT_EQ (program.waitForLoad(), "");
    EXPECT_EQ (shelfOf (program.workspace), lastShelf);
    EXPECT_FALSE (program.workspace.view.arrangeView.onUndo());
}

TEST (Evening, AnotherRoleOrBarOneLeavesTheVersionsThatTheUserHasMade)
{
    const TemporaryFolder home;
    const CapturedLog log;
    TestWorkspace program (home);
    auto& workspace = program.workspace;
    ASSERT_EQ (program.load (writeSong (home.file ("Song"), 8)), "");

    workspace.view.arrangeView.onVersionChosen (2);
    workspace.view.arrangeView.getVersionBar().onNewWildVersion();
    const auto& shelf = workspace.shelf.getState();
    const auto cards = shelf.cards.size();
    ASSERT_TRUE (shelf.shownCard()->wild);

    workspace.view.assistant.onRoleChanged (4, QuorvexLookAndFeel::Role::FX);
    ASSERT_EQ (program.waitForLoad(), "");
    workspace.view.assistant.onDownbeatChosen (1);
    ASSERT_EQ (program.waitForLoad(), "");
    EXPECT_EQ (shelf.cards.size(), cards);
    EXPECT_TRUE (shelf.shownCard()->wild);
}

TEST (Evening, WhatTheUserCorrectedIsKeptThroughEveryMeasurement)
{
    const TemporaryFolder home;
    const CapturedLog log;
    const auto files = writeSong (home.file ("Song"), 8);

    const auto expectCorrections = [] (const Workspace& workspace)
    {
        EXPECT_EQ (workspace.song.analysis.bpm, 127);
        EXPECT_EQ (workspace.song.chosenDownbeat, 1);
        EXPECT_EQ (workspace.song.audio.tracks.at (2).role, "vocal");
    };

    {
        TestWorkspace program (home);
        auto& assistant = program.workspace.view.assistant;
        ASSERT_EQ (program.load (files), "");

        assistant.onTempoChanged (127);
        ASSERT_EQ (program.waitForLoad(), "");
        assistant.onDownbeatChosen (1);
        ASSERT_EQ (program.waitForLoad(), "");
        assistant.onRoleChanged (2, QuorvexLookAndFeel::Role::Vocal);
        ASSERT_EQ (program.waitForLoad(), "");
        expectCorrections (program.workspace);
    }

    TestWorkspace program (home);
    program.workspace.openFirstSong();
    ASSERT_EQ (program.waitForLoad(), "");
    expectCorrections (program.workspace);

    // They also count for the next correction.
    program.workspace.view.assistant.onRoleChanged (1, QuorvexLookAndFeel::Role::Bass);
    ASSERT_EQ (program.waitForLoad(), "");
    expectCorrections (program.workspace);
}
