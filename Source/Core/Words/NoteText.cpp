#include "Words/NoteText.h"

#include "Numbers/NumberRules.h"

#include <algorithm>
#include <cstdint>

namespace tarnik
{

std::string barTimeText (int bar, double secondsPerBar)
{
    const auto seconds = static_cast<std::int64_t> (jsRound ((bar - 1.0) * secondsPerBar));
    const auto rest = std::to_string (seconds % 60);

    return std::to_string (seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest;
}

static std::string join (const std::vector<std::string>& words, const char* separator, const char* lastSeparator)
{
    std::string text;

    for (std::size_t i = 0; i < words.size(); ++i)
        text += (i == 0 ? "" : (i + 1 == words.size() ? lastSeparator : separator)) + words[i];

    return text;
}

std::string joinWithCommas (const std::vector<std::string>& words) { return join (words, ", ", ", "); }

std::string joinWithAnd (const std::vector<std::string>& words) { return join (words, ", ", " and "); }

std::string countText (std::size_t count, std::string_view singular, std::string_view plural)
{
    return std::to_string (count) + " " + std::string (count == 1 ? singular : plural);
}

bool nameHasAnyWord (std::string_view name, const std::vector<std::string_view>& words)
{
    std::string lowered (name);
    std::transform (lowered.begin(),
                    lowered.end(),
                    lowered.begin(),
                    [] (char letter)
                    { return letter >= 'A' && letter <= 'Z' ? static_cast<char> (letter + 32) : letter; });

    return std::any_of (words.begin(),
                        words.end(),
                        [&] (std::string_view word) { return lowered.find (word) != std::string::npos; });
}

} // namespace tarnik
