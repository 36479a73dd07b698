#include "App/Support/TestWorkspace.h"

#include <gtest/gtest.h>

TEST (MidiDragOut, HandsOutATemplateWithMoreSectionsThanAShortSongHasRoomFor)
{
    const TemporaryFolder home;
    TestWorkspace program (home);
    auto& workspace = program.workspace;

    workspace.choices.proposal.targetBars = 38;
    workspace.midiDrag.startMidiDrag ("techno"); // ten sections of at least four bars
    EXPECT_EQ (midiDragFolder (workspace.services).getNumberOfChildFiles (juce::File::findFiles), 1);
}
