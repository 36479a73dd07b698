#pragma once

#include <JuceHeader.h>

namespace QvxTemplateRows
{
/** One section of a template as the template editor shows it and hands it back. */
struct Section
{
    juce::String word; ///< the section's word in the template's genre
    int bars = 0;
    double energy = 0.0; ///< 0 to 100
    int shape = 0; ///< course of the energy: 0 flat, 1 rising, 2 falling
    bool shapeMeasured = false; ///< measured in music, not taken from the word
    juce::String baseName; ///< the built-in word behind the genre's own; may be empty
};
} // namespace QvxTemplateRows

/** One template as the library lists it and the template editor shows it. */
struct QvxTemplateEntry
{
    juce::String key; ///< "user:" and the database id, or the key of a built-in template
    juce::String name;
    bool builtIn = false; ///< built-in templates are never edited
    juce::String origin; ///< what an own template was made from; empty when it was made here
    juce::String genreName; ///< the list groups by it; empty for none
    juce::String genreKey;
    int bars = 0; ///< length of the whole template
    bool energyMeasured = false;
    std::vector<QvxTemplateRows::Section> sections;
};
