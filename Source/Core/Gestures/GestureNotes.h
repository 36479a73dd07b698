#pragma once

#include "Gestures/GesturePlanInput.h"
#include "Words/MessageNode.h"

#include <string>
#include <vector>

/** The words of the notes on transitions. */
namespace tarnik::gestures
{

/** Adds a note on the transition into a bar. */
void addNote (std::vector<std::string>& notes, int bar, const std::string& text);

/** What a sound is cut from, in words. */
MessageNode nameOf (CutSource source);

} // namespace tarnik::gestures
