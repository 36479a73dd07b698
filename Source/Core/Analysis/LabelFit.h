#pragma once

#include "Words/Vocabulary.h"

#include <string_view>

/** How well a section suits a label, by what is usual in songs of its vocabulary. */
namespace tarnik::sections
{

/** How common a kind of section is, from 0 for the rarest to 1 for the most common of the vocabulary. */
double labelPrior (std::string_view key, Vocabulary vocabulary);

/** How well a place in the piece, 0..1, suits a kind of section: 1 in the usual middle, 0.5 at its quartiles. */
double positionFit (std::string_view key, double position, Vocabulary vocabulary);

/** How well a length suits a kind of section, likewise; -infinity for a length that never occurs. */
double lengthFit (std::string_view key, int bars, Vocabulary vocabulary);

} // namespace tarnik::sections
