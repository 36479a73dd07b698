#pragma once

#include <JuceHeader.h>

/** How many notes sound in each bar: 1 to 128, more where there is more energy.
    @param energies one a bar, 0..1
*/
std::vector<int> midiNoteCounts (const std::vector<float>& energies);

/** Writes the course of energy as chords into a MIDI file that can be dragged into another program. The file is named after
    its content, so one that is there already is handed out again.
    @param energies one a bar, 0..1
    @param bpm      0 for 120
    @param folder   made when it is missing
    @param prefix   the template's key; the file is named after it
    @return nothing when it couldn't be written
*/
juce::File writeMidiDragFile (const std::vector<float>& energies,
                              double bpm,
                              const juce::File& folder,
                              const juce::String& prefix);
