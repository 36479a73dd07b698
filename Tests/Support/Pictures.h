#pragma once

#include <JuceHeader.h>

/** The folder inside the build folder that takes the pictures which tests draw for people to look at. */
juce::File picturesFolder();

/** Paints a component as it would stand on screen and writes it to `picturesFolder()` as name + ".png". Expects that nothing
    in it is cut off or lies over something else, and that all buttons have room for their texts. */
juce::Image writePicture (juce::Component& component, const juce::String& name);
