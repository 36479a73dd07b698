#pragma once

#include <JuceHeader.h>
#include <string>

/** What a user calls one kind of section. */
struct GenreWord
{
    juce::String key; ///< section key, such as "intro"
    juce::String word;

    bool operator== (const GenreWord&) const = default;
};

/** A genre that the user made: the tables and section places of a built-in genre under words of the user's own. */
struct CustomGenre
{
    juce::int64 id = 0;
    juce::String key; ///< "genre:" and the id
    juce::String name;
    juce::String borrowed; ///< key of the built-in genre
    juce::int64 madeAt = 0; ///< milliseconds since 1970
    std::vector<GenreWord> words; ///< in the order of the borrowed genre's places
};

bool isUserGenreKey (const std::string& key);
std::string userGenreKey (juce::int64 id);
juce::int64 userGenreId (const std::string& key); ///< 0 when the key holds no number
