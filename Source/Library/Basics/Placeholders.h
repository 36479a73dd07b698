#pragma once

#include <JuceHeader.h>
#include <string_view>

/** An upper-case word in a text for the user, and what stands there when the text is shown. */
struct Placeholder
{
    std::string_view word; ///< such as "NUM" or "NAME"
    juce::String value;
};

/** Fills the placeholders of a text, wherever and however often they stand. Values are never searched for placeholders,
    and of two words that begin at the same place the longer one counts. */
juce::String fillPlaceholders (const juce::String& text, std::initializer_list<Placeholder> placeholders);
