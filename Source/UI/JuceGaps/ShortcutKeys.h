#pragma once

#include <JuceHeader.h>

/** Shortcuts are named by Latin letters. With Ctrl, JUCE goes by the first of the user's keyboard layouts: copy, paste and undo did
    nothing where that is a Greek or Cyrillic one, and hit the wrong letters where QWERTZ or AZERTY is the second. To be called
    when a window has come onto the desktop. */
void findShortcutsOnAllKeyboards();

/** Whether a key that was just pressed without Ctrl is that of a small Latin letter, whatever letter it types. */
bool isKeyOf (char letter, const juce::KeyPress& key);
