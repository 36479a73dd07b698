#pragma once

#include "Gestures/GesturePlanInput.h"
#include "Gestures/Gestures.h"

#include <cstdint>

namespace tarnik::gestures
{

/** Plans the transitions into the drops of a version. */
Gestures placeGestures (const GesturePlanInput& input, const GestureSwitches& switches);

/** The first of vocals, drums and harmonies that offers a clear attack to cut a roll from; vocals when none does. */
CutSource firstUsableGestureKind (const GesturePlanInput& input);

/** Whether a roll of the track plays in a bar. Nothing else of the track may ring on there. */
bool clipsCoverBar (const std::vector<RollPiece>& pieces, std::uint64_t track, int bar);

} // namespace tarnik::gestures
