#pragma once

#include "Catalogue/TemplateMenu.h"
#include "Song/Song.h"

/** The structure of a template as a MIDI file that can be dragged into another program. */
class MidiDragOut
{
public:
    MidiDragOut (Services& services, Song& song, Choices& choices, QvxMainView& view, TemplateMenu& templateMenu);

    /** Writes the file of a template and hands it to the template editor. */
    void startMidiDrag (const juce::String& templateKey);

private:
    Services& services;
    Song& song;
    Choices& choices;
    QvxMainView& view;
    TemplateMenu& templateMenu;
};
