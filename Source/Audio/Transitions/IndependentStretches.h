#pragma once

#include "Transitions/ClipPlacement.h"

#include <vector>

/** Some bars of a version, the last one included. */
struct BarStretch
{
    int firstBar;
    int lastBar;
};

/** A version in stretches as short as possible. Each can be rendered on its own, as no transition leaves it.
    @param bars   length of the version
    @param timing where the bars lie in the whole version
*/
std::vector<BarStretch>
    independentStretches (int bars, const tarnik::gestures::Gestures& gestures, const ClipTiming& timing);
