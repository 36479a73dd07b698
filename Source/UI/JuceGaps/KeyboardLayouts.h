#pragma once

#include <JuceHeader.h>

/** Has JUCE read keyboards other than the American one. To be called when a window has come onto the desktop.

    - Shortcuts are named by Latin letters. With Ctrl, JUCE goes by the first of the user's keyboard layouts: copy, paste and undo
      did nothing where that is a Greek or Cyrillic one, and hit the wrong letters where QWERTZ or AZERTY is the second.
    - An accent that has a key of its own stood before its letter: "for^et" and "canci'on" in place of "forêt" and "canción".
    - Where no language is installed, letters like "ü" became a question mark. */
void readAllKeyboards();

/** Whether a key that was just pressed without Ctrl is that of a small Latin letter, whatever letter it types. */
bool isKeyOf (char letter, const juce::KeyPress& key);
