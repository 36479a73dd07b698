#pragma once

#include "Words/Vocabulary.h"

#include <string>

namespace tarnik
{

/** The template that a tempo suggests. */
struct TemplateGuess
{
    bool found = false; ///< a template lies near enough
    std::string key; ///< its key; empty when none does
    std::string name; ///< its display name; empty when none does
    double distance = 0; ///< BPM between the tempo and the nearest template
    std::string explanation; ///< sentence for the user
};

/** Looks for the genre's built-in template whose typical tempo lies nearest. */
TemplateGuess nearestTemplateByTempo (double tempo, Vocabulary vocabulary);

} // namespace tarnik
