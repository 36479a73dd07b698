#pragma once

#include <JuceHeader.h>

// What the program says about itself, in the language of the interface.

/** A fact about the program or the computer. */
struct ProductFact
{
    juce::String label;
    juce::String value;
};

inline constexpr auto productName = "Quorvex";
juce::String productTagline();
std::vector<ProductFact> productInfoRows();

/** What the program is built with. */
juce::StringArray creditLines();
