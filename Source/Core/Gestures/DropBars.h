#pragma once

#include "Gestures/Gestures.h"

/** Transitions are told apart by the drop that they lead into: its first bar. */
namespace tarnik::gestures
{

/** The drop of a piece of a roll. All pieces of a roll have the same, however far before it they end. */
int dropBarOf (const RollPiece& piece, const std::vector<RollLevel>& rollLevels);

int dropBarOf (const FilterSweep& sweep);

} // namespace tarnik::gestures
