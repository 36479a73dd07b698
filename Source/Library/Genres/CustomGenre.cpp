#include "Genres/CustomGenre.h"

#include <cerrno>
#include <cstdlib>

static constexpr std::string_view userPrefix = "genre:";

bool isUserGenreKey (const std::string& key) { return key.starts_with (userPrefix); }

std::string userGenreKey (juce::int64 id) { return std::string (userPrefix) + std::to_string (id); }

juce::int64 userGenreId (const std::string& key)
{
    if (! isUserGenreKey (key))
        return 0;

    errno = 0;
    const auto id = std::strtoll (key.c_str() + userPrefix.size(), nullptr, 10);
    return errno == 0 ? id : 0;
}
