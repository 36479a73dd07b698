#pragma once

#include <JuceHeader.h>

/** The visible button with a label or name, anywhere inside a component; null when there is none. */
juce::Button* findButton (const juce::Component& parent, const juce::String& label);
