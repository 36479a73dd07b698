#include "Analysis/OnsetRepetition.h"

#include "StruckTrack.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (OnsetRepetition, TellsATempoFromItsDouble)
{
    // A quiet hi-hat on every beat counts as much as a loud kick on every other.
    auto kick = silentTrack ("kick", 32);
    auto hat = silentTrack ("perc", 32);

    for (auto beat = 0; beat < 64; ++beat)
    {
        strike (hat, beat / 2.0, 0.02);

        if (beat % 2 == 0)
            strike (kick, beat / 2.0, 0.9);
    }

    const std::vector tracks { kick, hat };
    const OnsetRepetition repetition (trackOnsetEnvelopes (activeTracks (tracks)));
    EXPECT_GT (repetition.at (beatPeriodFrames (120)), 0.75);
    EXPECT_LT (repetition.at (beatPeriodFrames (240)), 0.7);
    EXPECT_LT (repetition.at (beatPeriodFrames (100)), 0.2);
    EXPECT_GT (OnsetRepetition ({}).at (40), 0);
}
