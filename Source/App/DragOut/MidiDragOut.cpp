#include "DragOut/MidiDragOut.h"

#include "Frame/QvxMainView.h"
#include "Plan/StructureMidi.h"
#include "Rows/TemplateRows.h"
#include "Shelf/ShelfBuilder.h"

MidiDragOut::MidiDragOut (Services& servicesToUse,
                          Song& songToUse,
                          Choices& choicesToUse,
                          QvxMainView& viewToUse,
                          TemplateMenu& templateMenuToUse)
    : services (servicesToUse),
      song (songToUse),
      choices (choicesToUse),
      view (viewToUse),
      templateMenu (templateMenuToUse)
{
}

void MidiDragOut::startMidiDrag (const juce::String& templateKey)
{
    view.templateEditor.setMidiDragFile ({});

    if (templateKey.isEmpty())
        return;

    const auto record = templateMenu.templateForKey (templateKey);
    const auto energies =
        templateBarEnergies (record, plannedBars (choices.proposal.targetBars, record, song.analysis));
    if (energies.empty())
        return;

    view.templateEditor.setMidiDragFile (
        writeMidiDragFile (energies, song.analysis.bpm, midiDragFolder (services), templateKey));
}
