#pragma once

#include "Gestures/GesturePlanInput.h"

#include <string>
#include <vector>

/** The words of the notes on transitions. */
namespace tarnik::gestures
{

/** Adds a note on the transition into a bar. */
inline void addNote (std::vector<std::string>& notes, int bar, const std::string& text)
{
    notes.push_back ("bar " + std::to_string (bar) + ": " + text);
}

/** What a sound is cut from, in words. */
inline std::string nameOf (CutSource source)
{
    switch (source)
    {
        case CutSource::vocal: return "vocal";
        case CutSource::harmony: return "harmony";
        case CutSource::drums: return "drums";
        default: return "voice or harmony";
    }
}

} // namespace tarnik::gestures
