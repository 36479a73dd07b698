#pragma once

#include <JuceHeader.h>

/** What exported mixes name as the program that wrote them. */
inline constexpr auto ownMixMark = "Quorvex mix";

/** Whether a WAV file is a mix that this program exported. Beside the stems it isn't one more of them. */
bool isOwnMix (const juce::File& file);
