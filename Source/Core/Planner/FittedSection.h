#pragma once

#include <string>
#include <vector>

namespace tarnik
{

/** One section of a template fitted to a length. The sections of a layout start at bar 1 and leave no gaps. */
struct FittedSection
{
    std::string key; ///< section key
    int startBar = 0; ///< first bar, counted from 1
    int endBar = 0; ///< last bar, inclusive
    int bars = 0; ///< length
    double energy = 0; ///< how loud it should sound, 0..100
    std::vector<std::string> roles; ///< role keys heard in it, sorted; filled once the tracks are laid out
};

/** How section lengths drawn by hand were used. */
enum class HandPlanUse
{
    none = 0, ///< there were none
    exact = 1, ///< as drawn
    proportions = 2, ///< their sum differs from the target, so they were scaled to it
    wrongCount = 3, ///< not at all: there are more or fewer than sections
    tooShort = 4, ///< not at all: a section has less than 4 bars
    tooLong = 5 ///< not at all: a section has more than 100000 bars
};

/** Whether the sections have the lengths that were drawn by hand, scaled or not. */
inline bool hasHandLengths (HandPlanUse status)
{
    return status == HandPlanUse::exact || status == HandPlanUse::proportions;
}

} // namespace tarnik
