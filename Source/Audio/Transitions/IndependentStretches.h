#pragma once

#include "Planner/Lane.h"
#include "Transitions/ClipPlacement.h"

#include <vector>

/** A version in stretches as short as possible. Each can be rendered on its own, as no transition leaves it.
    @param bars   length of the version
    @param timing where the bars lie in the whole version
*/
std::vector<tarnik::BarRange>
    independentStretches (int bars, const tarnik::gestures::Gestures& gestures, const ClipTiming& timing);
