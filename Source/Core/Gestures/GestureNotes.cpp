#include "Gestures/GestureNotes.h"

namespace tarnik::gestures
{

void addNote (std::vector<std::string>& notes, int bar, const std::string& text)
{
    notes.push_back ("bar " + std::to_string (bar) + ": " + text);
}

MessageNode nameOf (CutSource source)
{
    switch (source)
    {
        case CutSource::vocal: return sentence ("vocal");
        case CutSource::harmony: return sentence ("harmony");
        case CutSource::drums: return sentence ("drums");
        default: return sentence ("voice or harmony");
    }
}

} // namespace tarnik::gestures
