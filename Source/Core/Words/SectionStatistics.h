#pragma once

#include "Words/Vocabulary.h"

#include <optional>
#include <string_view>

/** What a corpus of analysed songs says about the sections of each vocabulary.

    Lookups go by section key and give nothing for a kind that the vocabulary doesn't have.
*/
namespace tarnik
{

/** Lengths of one kind of section in bars. */
struct SectionLengthStats
{
    double minimum = 0; ///< shortest
    double maximum = 0; ///< longest
    double median = 0; ///< middle
    double lowerQuartile = 0; ///< a quarter is shorter
    double upperQuartile = 0; ///< a quarter is longer
};

/** Where one kind of section stands in a song, from 0 at the start to 1 at the end. */
struct SectionPositionQuantiles
{
    double lowerQuartile = 0; ///< a quarter stands earlier
    double median = 0; ///< middle
    double upperQuartile = 0; ///< a quarter stands later
};

/** Where the first drop of an electronic song starts, as a share of the song's length. */
struct FirstDropStats
{
    double median = 0; ///< middle
    double lowerQuartile = 0; ///< a quarter starts earlier
    double upperQuartile = 0; ///< a quarter starts later
    int trackCount = 0; ///< songs behind the numbers
};

/** How many songs the statistics of a vocabulary come from. */
int statisticsCorpusSize (Vocabulary vocabulary);

/** How long sections of a kind are. */
std::optional<SectionLengthStats> sectionLengthStats (Vocabulary vocabulary, std::string_view key);

/** Where sections of a kind stand. */
std::optional<SectionPositionQuantiles> sectionPositionQuantiles (Vocabulary vocabulary, std::string_view key);

/** The share of a kind among all sections. */
std::optional<double> sectionKindShare (Vocabulary vocabulary, std::string_view key);

/** How likely one kind follows another. The key "ende" asks for the end of the song. */
std::optional<double>
    sectionTransitionProbability (Vocabulary vocabulary, std::string_view fromKey, std::string_view toKey);

/** How many sections of a kind the songs have; 0 for an unknown kind. */
int sectionKindCaseCount (Vocabulary vocabulary, std::string_view key);

/** Where first drops start. */
FirstDropStats firstDropPositionStats();

} // namespace tarnik
