#pragma once

#include "Analysis/RoleKeywords.h"

#include <string>
#include <string_view>

/** What the name of a track tells about its part in the music. */
namespace tarnik
{

/** The role that a name suggests. */
struct RoleGuess
{
    std::string role = "harm"; ///< role key
    bool sendEffect = false; ///< a word for a reverb, a delay or the like gave the role "fx"
    bool voiceInHarm = false; ///< the role is "harm", but the name holds the word "voice"
    bool roleMatched = false; ///< a word gave the role; false when it is a mere default
};

RoleGuess guessRoleFromName (std::string_view sourceName);

/** The role where there are singers, who also call themselves "Harmony", "Lead Dbl" or "Tom"; empty when no other word tells it. */
std::string roleAmongSingers (std::string_view sourceName);

/** Whether a name holds a word with this meaning, and with this role if one is given. */
bool says (std::string_view sourceName, keywords::Meaning meaning, std::string_view role = {});

/** Whether a name tells a main from a secondary track. */
struct MarkGuess
{
    bool found = false; ///< it does
    std::string mark; ///< "haupt", "neben" or empty
    std::string word; ///< word that gave the mark
};

MarkGuess guessMainOrSecondary (std::string_view sourceName);

} // namespace tarnik
