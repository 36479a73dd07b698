#include "Editors/TemplateTexts.h"

#include "Basics/Placeholders.h"

juce::String barsText (int bars)
{
    return bars == 1 ? TRANS ("one bar") : fillPlaceholders (TRANS ("NUM bars"), { { "NUM", juce::String (bars) } });
}

juce::String joinWithDot (const juce::String& first, const juce::String& second)
{
    return first.isEmpty() ? second : first + juce::String::fromUTF8 ("  ·  ") + second;
}

static juce::String sectionsText (size_t count)
{
    return count == 1 ? TRANS ("one section")
                      : fillPlaceholders (TRANS ("NUM sections"), { { "NUM", juce::String (count) } });
}

juce::String templateSubtitle (const QvxTemplateEntry& entry)
{
    auto text = entry.bars > 0 ? barsText (entry.bars) : juce::String();
    if (! entry.sections.empty())
        text = joinWithDot (text, sectionsText (entry.sections.size()));
    if (entry.builtIn)
        return text;

    return joinWithDot (text,
                        entry.origin.isEmpty() ? TRANS ("made here")
                                               : fillPlaceholders (TRANS ("from NAME"), { { "NAME", entry.origin } }));
}

juce::String templateMeasurements (const QvxTemplateEntry& entry)
{
    const auto text =
        joinWithDot (entry.builtIn ? TRANS ("built in") : TRANS ("yours"),
                     entry.energyMeasured ? TRANS ("energy measured") : TRANS ("energy estimated, not measured"));

    const auto isShaped = [] (auto& section) { return section.shape != 0; };
    const auto isMeasured = [] (auto& section) { return section.shapeMeasured; };
    const auto& sections = entry.sections;
    if (std::ranges::none_of (sections, isShaped))
        return text;

    return joinWithDot (text,
                        std::ranges::all_of (sections, isMeasured)    ? TRANS ("shape measured")
                        : std::ranges::none_of (sections, isMeasured) ? TRANS ("shape from the name")
                                                                      : TRANS ("shape measured, some from the name"));
}
