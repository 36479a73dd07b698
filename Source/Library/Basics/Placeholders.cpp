#include "Basics/Placeholders.h"

#include <string_view>

static const Placeholder* longestAtStart (std::string_view text, std::initializer_list<Placeholder> placeholders)
{
    const Placeholder* longest = nullptr;
    for (const auto& placeholder : placeholders)
        if (text.starts_with (placeholder.word)
            && (longest == nullptr
                || std::string_view (placeholder.word).size() > std::string_view (longest->word).size()))
            longest = &placeholder;

    return longest;
}

juce::String fillPlaceholders (const juce::String& text, std::initializer_list<Placeholder> placeholders)
{
    std::string filled;
    for (std::string_view rest = text.toRawUTF8(); ! rest.empty();)
    {
        if (const auto* placeholder = longestAtStart (rest, placeholders))
        {
            filled += placeholder->value.toRawUTF8();
            rest.remove_prefix (std::string_view (placeholder->word).size());
        }
        else
        {
            filled += rest.front();
            rest.remove_prefix (1);
        }
    }
    return juce::String::fromUTF8 (filled.data(), (int) filled.size());
}
