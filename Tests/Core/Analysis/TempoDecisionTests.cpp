#include "Analysis/TempoDecision.h"
#include "Analysis/TempoEstimation.h"
#include "StruckTrack.h"

#include <gtest/gtest.h>

using namespace tarnik;

/** The tempo that an analysis comes to, with the first downbeat. */
static FinalTempo decide (const std::vector<AnalysisTrack>& tracks, const std::string& folder)
{
    std::vector<float> onsets;
    const auto candidates = estimateTempo (tracks, onsets);
    const auto reference = candidates.empty() ? 0 : candidates.front().bpm;
    const auto loopCheck = barEnergyGrid (tracks, ! candidates.empty(), reference, true, true);
    return finalTempo (candidates, decideTempoAndDownbeat (tracks, folder, candidates, onsets, loopCheck));
}

TEST (TempoDecision, WeighsLoopsAgainstATempoInANameAndTheOnsets)
{
    struct Case
    {
        double tailSeconds;
        std::string folder;
        double bpm;
    };

    for (const auto& [tailSeconds, folder, bpm] : { Case { 0, "Loops", 120 },
                                                    { 1, "Loops", 120 }, // the onsets deny 112.94 BPM
                                                    { 1, "Loops 120 BPM", 120 }, // the onsets agree with the name
                                                    { 0, "Loops 180 BPM", 180 }, // 12 bars at that tempo
                                                    { 0, "Loops 170 BPM", 120 }, // no whole number of phrases
                                                    { 1, "Loops 60 BPM", 60 },
                                                    { 0, "Loops 60", 120 } }) // may be any number
    {
        SCOPED_TRACE (folder);
        auto loop = silentTrack ("kick", 16 + tailSeconds);

        for (auto beat = 0; beat < 32; ++beat) // all equally loud: the onsets can't tell the downbeat
            strike (loop, beat * 0.5, 0.9);

        const auto tempo = decide ({ loop }, folder);
        EXPECT_NEAR (tempo.bpm, bpm, 1e-9);
        EXPECT_NEAR (tempo.offsetSeconds, 0, 0.02);
    }
}

TEST (TempoDecision, TakesATempoInANameWhenTheOnsetsGatherAtItsBarStarts)
{
    std::vector<float> onsets;
    const auto tracks = std::vector { kickTrack (75, 0, 16) };
    estimateTempo (tracks, onsets);

    std::vector<TempoCandidate> candidates (1);
    candidates[0].bpm = 111;
    candidates[0].offsetSeconds = 0.1;

    const auto taken = decideTempoAndDownbeat (tracks, "Song 75 BPM", candidates, onsets, {});
    EXPECT_TRUE (taken.fromHint);
    EXPECT_FALSE (taken.keepsCandidateDownbeat);
    EXPECT_EQ (finalTempo (candidates, taken).bpm, 75);
    EXPECT_NEAR (finalTempo (candidates, taken).offsetSeconds, 0, 0.02);

    candidates[0].bpm = 75;
    const auto refused = decideTempoAndDownbeat (tracks, "Song 93 BPM", candidates, onsets, {});
    EXPECT_FALSE (refused.override);
    EXPECT_EQ (finalTempo (candidates, refused).offsetSeconds, 0.1);
}

TEST (TempoDecision, FindsTempoAndDownbeatOfEvenKicks)
{
    struct Case
    {
        std::vector<double> beats; ///< of every bar, counted from 0
        int slowestWithoutName, fastestWithoutName;
    };

    for (const auto& [beats, slowestWithoutName, fastestWithoutName] :
         { Case { { 0, 1, 2, 3 }, 86, 198 }, // slower ones read double
           { { 0, 2 }, 102, 168 }, // faster ones read half: the same kicks as above
           { { 0 }, 62, 198 },
           { { 0, 1.5 }, 62, 198 },
           { { 0, 1.5, 2 }, 102, 198 },
           { { 0, 1.5, 3 }, 62, 198 } })
    {
        for (auto bpm = 62; bpm <= 198; bpm += 4)
        {
            SCOPED_TRACE (testing::PrintToString (beats) + " at " + std::to_string (bpm));
            auto kick = silentTrack ("kick", 16 * 240.0 / bpm);

            for (auto bar = 0; bar < 16; ++bar)
                for (const auto beat : beats)
                    strike (kick, (bar * 4 + beat) * 60 / bpm, 0.9);

            for (const auto& folder : { "Song " + std::to_string (bpm) + " BPM", std::string ("Song") })
            {
                if (folder == "Song" && (bpm < slowestWithoutName || bpm > fastestWithoutName))
                    continue;

                const auto tempo = decide ({ kick }, folder);
                EXPECT_EQ (tempo.bpm, bpm) << folder;
                EXPECT_EQ (tempo.offsetSeconds, 0) << folder;
            }
        }
    }
}

TEST (TempoDecision, FallsBackToTheUsualTempo) { EXPECT_EQ (decide ({}, "Song 92 BPM").bpm, 125); }
