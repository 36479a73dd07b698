#pragma once

#include <JuceHeader.h>

/** Where questions, messages and file dialogs open. JUCE knows that only of a window with the keyboard, and hears late that it has
    it: for a user who comes from another program, they would come up on another screen. */
inline juce::Component* mainWindow() { return juce::TopLevelWindow::getTopLevelWindow (0); }

/** Tells the desktop which windows are dialogs: window managers that fill the screen with tiles would make each of them one more, and the
    main window smaller. That also keeps the keyboard when a menu is clicked. To be called when it has come onto the desktop. */
void correctWindows();
