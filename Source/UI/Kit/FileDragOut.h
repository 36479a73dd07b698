#pragma once

#include <JuceHeader.h>

/** Drags a file out of the window into another program, which gets a copy. To be called while the mouse drags on `source`.
    `whenDone` follows when the file has been dropped or let go, perhaps after the mouse-up; never when no drag could begin.

    Tests put a function of their own here and see what would have been dragged. */
extern std::function<void (const juce::File& file, juce::Component& source, std::function<void()> whenDone)>
    dragFileOut;

/** Tells whether this is the file that is being dragged out. Whoever lets go of it above the window doesn't want it opened. */
bool isDraggedOut (const juce::StringArray& paths);
