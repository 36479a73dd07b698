#include "Analysis/BeatPeaks.h"

#include "Analysis/OnsetEnvelope.h"
#include "TestSignals.h"

#include <gtest/gtest.h>

#include <vector>

using namespace tarnik;

/** Onset frames that make a beat at 120 BPM, rounded down. */
static constexpr auto framesPerBeat = 43.06640625;

static std::vector<float> onsetsOnBeats (const std::vector<int>& beats)
{
    std::vector<float> onsets (1500, 0.01f);

    for (const auto beat : beats)
        onsets[static_cast<std::size_t> (beat * framesPerBeat) + 2] = 0.5f;

    return onsets;
}

TEST (BeatPeaks, FindsTheStrongestOnsetOfABeat)
{
    std::vector<float> onsets (100);
    onsets[43] = 0.5f;
    onsets[44] = 0.7f;
    onsets[60] = 0.7f;

    const auto first = beatWindowPeak (onsets, 0, 120, 0);
    EXPECT_EQ (first.peak, 0.5f);
    EXPECT_DOUBLE_EQ (first.beatPosition, 43 / framesPerBeat);

    const auto second = beatWindowPeak (onsets, 0, 120, 1);
    EXPECT_EQ (second.peak, 0.7f);
    EXPECT_DOUBLE_EQ (second.beatPosition, 44 / framesPerBeat);

    for (const auto& nothing :
         { beatWindowPeak (onsets, 0, 120, 7), beatWindowPeak (onsets, 0, 0, 7), beatWindowPeak ({}, 0, 120, 7) })
    {
        EXPECT_EQ (nothing.peak, 0);
        EXPECT_EQ (nothing.beatPosition, 7);
    }
}

TEST (BeatPeaks, AFileMayBeginWithAHit)
{
    const auto onsets = onsetsOf (struckSine (1000, 2, 0.5, 20));
    const auto first = beatWindowPeak (onsets, 0, 120, 0);
    EXPECT_GT (first.peak, 0.5f);
    EXPECT_EQ (first.beatPosition, 0);
}

TEST (BeatPeaks, TheMusicStartsWhereAnotherHitFollows)
{
    EXPECT_EQ (firstHitBar (onsetsOnBeats ({ 9, 17, 20 }), 0, 120, 8, 4), 5);
    EXPECT_EQ (firstHitBar (onsetsOnBeats ({ 9, 13 }), 0, 120, 8, 4), 3); // just within a bar
    EXPECT_EQ (firstHitBar (onsetsOnBeats ({ 9 }), 0, 120, 8, 4), 3);
    EXPECT_EQ (firstHitBar (onsetsOnBeats ({ 9, 20 }), 0, 120, 4, 4), 3); // the second hit comes after the end
    EXPECT_EQ (firstHitBar (std::vector (100, 0.0f), 0, 120, 8, 4), 1);
}

TEST (BeatPeaks, AViewStaysWithinThePiece)
{
    EXPECT_EQ (clampBarSpan (5, 16, 8), 5);
    EXPECT_EQ (clampBarSpan (12, 16, 8), 9);
    EXPECT_EQ (clampBarSpan (3, 4, 8), 1);
}
