#pragma once

#include "Gestures/GesturePlanInput.h"
#include "Gestures/Gestures.h"

namespace tarnik::gestures
{

/** Finds a reverse swell for every drop; a note tells where there is none and why. */
void placeReverseSwell (const GesturePlanInput& input, CutSource source, Gestures& gestures);

} // namespace tarnik::gestures
