#include "Analysis/LoopTempo.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace tarnik;

TEST (LoopTempo, TakesTheWholePhrasesNearestToTheReference)
{
    struct Case
    {
        double seconds, reference, bpm;
        int bars;
    };

    for (const auto& [seconds, reference, bpm, bars] : { Case { 16, 124, 120, 8 },
                                                         { 30, 128, 128, 16 },
                                                         { 32, 104.5, 120, 16 }, // 90 BPM is nearer, but makes 12 bars
                                                         { 9600.0 / 130.5, 130.5, 130.5, 40 } })
    {
        SCOPED_TRACE (seconds);
        const auto tempo = loopTempoCandidates (seconds, reference);

        EXPECT_TRUE (tempo.found);
        EXPECT_NEAR (tempo.bpm, bpm, 1e-9);
        EXPECT_EQ (tempo.bars, bars);
        EXPECT_NEAR (tempo.deviationPercent, std::abs (bpm - reference) / reference * 100.0, 1e-9);
    }
}

TEST (LoopTempo, FindsNoneWithoutLengthOrReferenceAndForShortLoops)
{
    for (const auto& [seconds, reference] : { std::pair { 0.0, 120.0 }, { 16.0, 0.0 }, { 16.0, NAN }, { 4.0, 120.0 } })
        EXPECT_FALSE (loopTempoCandidates (seconds, reference).found) << seconds << " s, " << reference;
}

TEST (LoopTempo, ComesNearTheMeasuredTempoAtWhichShortLoopsEndWithAPhrase)
{
    struct Case
    {
        double seconds, best, second, expected;
    };

    for (const auto& [seconds, best, second, expected] : { Case { 16, 150, 119, 119 },
                                                           { 16, 121, 60, 121 },
                                                           { 16.5, 160, 119, 160 }, // rings out, or was cut anywhere
                                                           { 12, 120, 80, 120 }, // six bars, not four
                                                           { 80, 102, 72, 102 } }) // a song
    {
        SCOPED_TRACE (seconds);
        EXPECT_EQ (tempoNearLoops (seconds, { { .bpm = best }, { .bpm = second } }), expected);
    }

    EXPECT_EQ (tempoNearLoops (16, {}), 0);
}
