#include "Basics/Placeholders.h"

static const Placeholder* longestAtStart (std::string_view text, std::initializer_list<Placeholder> placeholders)
{
    const Placeholder* longest = nullptr;
    for (const auto& placeholder : placeholders)
        if (text.starts_with (placeholder.word)
            && (longest == nullptr || placeholder.word.size() > longest->word.size()))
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
            rest.remove_prefix (placeholder->word.size());
        }
        else
        {
            filled += rest.front();
            rest.remove_prefix (1);
        }
    }
    return juce::String::fromUTF8 (filled.data(), (int) filled.size());
}
