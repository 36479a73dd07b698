#pragma once

#include <cstdint>
#include <string>

namespace tarnik
{
struct AnalysisTrack;
struct TrackMeasurement;
} // namespace tarnik

namespace tarnik::measure
{

/** The role that a track's sound suggests, with the measures behind it. The shares are fractions of the whole power. */
struct SoundRole
{
    bool measured = false; ///< false for a track without audible sound; everything else is empty then
    std::string role; ///< "kick", "bass", "perc", "vocal" or "harm"
    bool rhythmic = false; ///< the role is kick, bass or perc
    double centroidHz = 0; ///< mean frequency, weighted by power
    double shareBelow120 = 0; ///< power below 120 Hz
    double share120To500 = 0; ///< power from 120 Hz up to 500 Hz
    double share500To2000 = 0; ///< power from 500 Hz up to 2000 Hz
    double share2000To6000 = 0; ///< power from 2000 Hz up to 6000 Hz
    double shareAbove6000 = 0; ///< power from 6000 Hz on
    double shareBelow250 = 0; ///< power below 250 Hz, which overlaps the bands above
    double onsetsPerSecond = 0; ///< sudden rises of the level
    double crest = 0; ///< mean ratio of peak to RMS level
    double activeShare = 0; ///< share of the piece's bars in which the track plays
    double levelVariation = 0; ///< standard deviation of the level in relation to its mean
    std::string hint; ///< explanation of the role in one line
};

/** Listens to up to eight audible bars that are spread over the track.
    @param barCount bars of the piece
*/
SoundRole guessRoleFromSound (const AnalysisTrack&,
                              const TrackMeasurement&,
                              double secondsPerBar,
                              double offsetSeconds,
                              std::uint64_t barCount);

} // namespace tarnik::measure
