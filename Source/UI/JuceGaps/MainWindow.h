#pragma once

#include <JuceHeader.h>

/** Where questions, messages and file dialogs open. JUCE knows that only of a window with the keyboard, and hears late that it has
    it: for a user who comes from another program, they would come up on another screen. */
inline juce::Component* mainWindow() { return juce::TopLevelWindow::getTopLevelWindow (0); }
