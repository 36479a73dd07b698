#pragma once

#include <string>
#include <vector>

namespace tarnik
{

/** One section of a template. */
struct TemplateSection
{
    std::string key; ///< section key, such as "drop"; a user's template may hold words of its own
    int bars = 0; ///< length in bars, or a relative weight in a song form
    double energy = 0; ///< how loud it should sound, 0..100
    int shape = 0; ///< 0 flat, 1 rising, 2 falling
    bool measured = false; ///< the shape was measured from material, not taken from the key

    bool operator== (const TemplateSection&) const = default;
};

/** The section layout of a kind of song. */
struct TemplateRecord
{
    std::string key; ///< "techno", "form:abab", or "user:" and a number
    std::string name; ///< display name
    double tempo = 0; ///< typical tempo in BPM
    int trackCount = 0; ///< reference tracks behind it
    int totalBars = 0; ///< sum of the sections' bars
    std::vector<TemplateSection> sections; ///< the sections in order

    bool operator== (const TemplateRecord&) const = default;
};

} // namespace tarnik
