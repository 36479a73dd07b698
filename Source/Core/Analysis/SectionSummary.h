#pragma once

#include <string>

namespace tarnik
{

/** A detected section as the rest of the program reads it. */
struct SectionSummary
{
    std::string label; ///< display word, such as "Drop"
    int startBar = 0; ///< first bar, counted from 1
    int endBar = 0; ///< last bar, inclusive
    double energy = 0; ///< 0..1
};

/** What one bar does to prepare a change of section. */
struct BarPreparation
{
    double kickAttack = 0; ///< attack of the kick, 0..1 over the piece
    double attack = 0; ///< attack of all tracks, 0..1 over the piece
    double fxLevel = 0; ///< mean level of the effect tracks
};

} // namespace tarnik
