#pragma once

#include "Gestures/GesturePlanInput.h"
#include "Gestures/Gestures.h"

#include <cstdint>
#include <string_view>

namespace tarnik::gestures
{

/** Finds a reverse swell for every drop; a note tells where there is none and why. */
void placeReverseSwell (const GesturePlanInput& input, CutSource source, Gestures& gestures);

/** Whether the bars of the material can be found in the signals. */
bool timingValid (const GesturePlanInput& input);

/** The first sound that a track plays in a drop. */
struct SwellSource
{
    bool found = false; ///< there is one
    bool invalid = false; ///< a track was passed over because its signal is missing or damaged there
    std::uint64_t track = 0;
    double source = 0; ///< where the sound starts in the material, in bars counted from 1
    double length = 0; ///< its length in bars, at most one beat
};

/** Looks for the first sound of a role in the first bar of a drop. */
SwellSource findSwellSource (const GesturePlanInput& input, int dropBar, std::string_view role);

} // namespace tarnik::gestures
