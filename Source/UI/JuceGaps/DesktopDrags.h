#pragma once

#include <JuceHeader.h>

// What JUCE's drags lack when the other program is one of a Linux desktop.

/** Lets files be dragged between the window and the programs of a desktop with Wayland, which follow rules that JUCE doesn't
    know. To be called when a window has come onto the desktop. */
void joinWaylandDrags();

/** To be called before a file is dragged out of a component. JUCE's windows also offer to move it, which file managers choose on
    the same drive. JUCE then lets go of the file, since it hands out nothing but copies. */
void offerOnlyCopies (juce::Component& source);

/** To be called when the mouse has let go of a file. JUCE waits until the other program has taken it, and drags on meanwhile: a click
    would drop the file once more, perhaps on the window that it came from, and the next drag would take it along. */
void forgetDrag (juce::Component& source);

/** What JUCE has to be told for a file that is dragged out. Programs are handed an address there, and JUCE would leave blanks
    and signs like # and % in it as they are. */
juce::String dragName (const juce::File& file);
