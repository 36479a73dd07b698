#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/LoopTempo.h"
#include "Analysis/Workers.h"

#include <vector>

/** What the length of the tracks tells about loops. */
namespace tarnik
{

/** A whole number of phrases within the tracks. */
struct LoopSpan
{
    LoopTempo tempo; ///< the tempo that follows from the length, and the bars
    double startSeconds = 0; ///< time of the first bar; 0 unless a silence lies before it
};

/** The length and the start of tracks that may be loops. */
class LoopLength
{
public:
    explicit LoopLength (const std::vector<AnalysisTrack>& loops);

    /** The phrases that come nearest to a tempo, without a silence before them and without the bars in which the tracks
        only ring out.
    */
    LoopSpan spanNear (double referenceBpm, const Workers& workers = {}) const;

    /** Whether a tempo agrees with the length. */
    bool fits (double bpm) const;

    /** Whether short loops are cut exactly at a bar of a tempo. */
    bool isCutAtBars (double bpm) const;

private:
    LoopSpan wholeSpan (double referenceBpm) const;
    double secondsWithoutTail (double referenceBpm, const Workers& workers) const;

    const std::vector<AnalysisTrack>& tracks;
    double seconds;
    double silence; ///< seconds before the first sound
};

/** Whether a loop has 4, 8 or 16 bars at the measured tempo. */
bool isShortLoop (const LoopTempo& loop);

} // namespace tarnik
