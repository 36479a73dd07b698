#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <string_view>

namespace tarnik
{

/** The role keys of all tracks that are used. Lists with one value for each role have this order. */
inline constexpr std::array<std::string_view, 7> roleKeys { "kick", "drums", "perc", "bass", "harm", "vocal", "fx" };

/** The place of a role in such lists; their length for a key that isn't among them. */
constexpr std::size_t roleIndex (std::string_view key)
{
    return static_cast<std::size_t> (std::ranges::find (roleKeys, key) - roleKeys.begin());
}

/** Whether the tracks of a role carry the rhythm. */
constexpr bool isRhythmRole (std::string_view key)
{
    return key == "kick" || key == "drums" || key == "perc" || key == "bass";
}

} // namespace tarnik
