#pragma once

#include <span>

/** The onsets on the beats of a piece, as a picture of its grid shows them. */
namespace tarnik
{

/** The strongest onset within one beat. */
struct BeatPeak
{
    float peak = 0; ///< its strength; 0 without an onset
    double beatPosition = 0; ///< its time in beats after the first downbeat; the beat itself without an onset
};

/** @param beat counted from 0 at the first downbeat */
BeatPeak beatWindowPeak (std::span<const float> onsetEnvelope, double offsetSeconds, double bpm, int beat);

/** The bar, counted from 1, in which the music clearly starts: a strong onset is followed by another within a bar. */
int firstHitBar (std::span<const float> onsetEnvelope, double offsetSeconds, double bpm, int bars, int beatsPerBar);

/** The first bar of a view that shows so many bars: the wanted one, or an earlier one near the end of the piece. */
int clampBarSpan (int wantedBar, int bars, int shownBars);

} // namespace tarnik
