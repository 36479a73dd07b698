#include "Song/Choices.h"

#include "Arrange/QvxArrangeView.h"

void showChoices (const Choices& choices, QvxArrangeView& view)
{
    auto& controls = view.getSideDock().controls;
    const auto& proposal = choices.proposal;
    const auto& transitions = choices.transitions;

    controls.setTargetBars (proposal.targetBars);
    view.setVariableLength (proposal.variableLengths);
    controls.setRebuildMode (proposal.rebuildFully ? 1 : 0);
    controls.setSectionThinning (proposal.sectionThinning);
    controls.setPullMaterial (proposal.pullMaterial);
    controls.setAnnounceChanges (proposal.announceChanges);
    controls.setSnippetRoll (transitions.roll);
    controls.setRollSource (transitions.rollSource);
    controls.setRollSnippets (transitions.rollPieces);
    controls.setFilterSweep (transitions.sweep);
    controls.setFilterStrength (transitions.strength);
    controls.setReverseSwell (transitions.reverseSwell);
    controls.setSwellSource (transitions.swellSource);
    controls.setFills (proposal.fillsBeforeDrops);
}
