#pragma once

#include "Analysis/AnalysisTrack.h"

#include <cstdint>
#include <vector>

/** Where the bars of a signal lie. A bar has four beats. */
namespace tarnik
{

constexpr double secondsPerBarAt (double bpm) { return 60 / bpm * 4; }

/** Whether whole bars lie before a given bar one. Only silent ones do. */
constexpr bool isBehindSilentBars (double barOneSeconds, double secondsPerBar)
{
    constexpr auto rounding = 0.001;
    return barOneSeconds + rounding >= secondsPerBar;
}

/** What the program exports begins with the first bar, and rings out for so long behind the last one. */
inline constexpr double ringOutSeconds = 0.5;

/** Samples at which the bars start, with the end of the last whole bar as the last element; one element alone means that
    there is no whole bar. A last bar that lacks up to a fiftieth of its length counts as whole and ends with the signal.
    @param sampleCount   length of the signal
    @param offsetSeconds time of the first downbeat
*/
std::vector<std::int64_t> barStartSamples (std::uint64_t sampleCount, double bpm, double offsetSeconds);

/** Whole bars of the longest track. */
std::uint64_t maxBarCount (const std::vector<AnalysisTrack>& tracks, double bpm, double offsetSeconds);

} // namespace tarnik
