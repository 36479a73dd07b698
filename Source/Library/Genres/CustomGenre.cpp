#include "Genres/CustomGenre.h"

static constexpr std::string_view userPrefix = "genre:";

bool isUserGenreKey (const std::string& key) { return key.starts_with (userPrefix); }

std::string userGenreKey (juce::int64 id) { return std::string (userPrefix) + std::to_string (id); }
