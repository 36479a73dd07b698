#include "Shelf/GestureOverrides.h"
#include "Song/Song.h"

#include <gtest/gtest.h>

/** Transitions of two tracks into the drops at bar 17 and 33. */
class GestureOverrides : public testing::Test
{
protected:
    GestureOverrides()
    {
        for (const auto drop : { 17, 33 })
        {
            plan.rollLevels.push_back ({ .drop_bar = drop });
            plan.sweeps.push_back ({ .at = drop - 8.0, .length = 8, .lanes = { { 0, 0.5, 1 }, { 1, 0.5, 1 } } });
            plan.swells.push_back ({ .track = 1, .dropBar = drop });

            for (auto piece = 12; piece > 0; --piece)
                plan.pieces.push_back ({ .track = 1, .at = drop - piece * 0.125 });
        }
    }

    tarnik::gestures::Gestures plan;
    const juce::StringArray tracks { "/songs/a/Kick.wav", "Vox / dry" };
};

TEST_F (GestureOverrides, ChangeOneTransitionOfOneTrack)
{
    applyGestureOverrides ({ { 17, "Kick.wav", "filter", false, 0.3, 0.5 },
                             { 33, "Vox / dry", "roll", false },
                             { 17, "Vox / dry", "roll", true },
                             { 17, "Vox / dry", "swell", false },
                             { 33, "Kick.wav", "swell", false } },
                           plan,
                           tracks);

    EXPECT_FALSE (plan.sweeps[0].lanes[0].on);
    EXPECT_EQ (plan.sweeps[0].lanes[0].depth, 0.5);
    EXPECT_TRUE (plan.sweeps[0].lanes[1].on && plan.sweeps[1].lanes[0].on);
    EXPECT_EQ (plan.pieces.size(), 12u) << "all pieces before bar 33 are gone";
    EXPECT_LT (plan.pieces.back().at, 17);
    ASSERT_EQ (plan.swells.size(), 1u);
    EXPECT_EQ (plan.swells[0].dropBar, 33);
}

TEST_F (GestureOverrides, TellLoopsOfTheSameNameApart)
{
    const juce::StringArray loops { "/packs/House/Drums/Loop.wav", "/packs/Techno/Drums/Loop.wav" };
    const auto key = gestureTrackKey (loops, 1);
    applyGestureOverrides ({ { 17, key, "filter", false } }, plan, loops);

    EXPECT_EQ (key, "Techno/Drums/Loop.wav");
    EXPECT_TRUE (plan.sweeps[0].lanes[0].on);
    EXPECT_FALSE (plan.sweeps[0].lanes[1].on);
}

TEST_F (GestureOverrides, CountOnlyWithTheirTransition)
{
    const std::vector<GestureOverride> edits { { 17, "Kick.wav", "filter", false },
                                               { 25, "Kick.wav", "filter", false },
                                               { 17, "Vox / dry", "roll", false },
                                               { 17, "Bass.wav", "roll", false } };

    EXPECT_EQ (
        fittingGestureOverrides (edits, plan, tracks),
        (std::vector<GestureOverride> { { 17, "Kick.wav", "filter", false }, { 17, "Vox / dry", "roll", false } }));
    EXPECT_EQ (plan.pieces.size(), 24u) << "the plan stays as it is";
}

TEST_F (GestureOverrides, AreStoredAndReadAgain)
{
    std::vector<GestureOverride> edits;
    EXPECT_TRUE (setGestureOverride (edits, { 17, "Kick.wav", "filter", true, 0.05, 1.5 }));
    EXPECT_TRUE (setGestureOverride (edits, { 17, "Kick.wav", "roll", false }));
    EXPECT_TRUE (setGestureOverride (edits, { 17, "Kick.wav", "filter", false, 0.9, -1 }));
    EXPECT_EQ (edits,
               (std::vector<GestureOverride> { { 17, "Kick.wav", "filter", false, 0.85, 0 },
                                               { 17, "Kick.wav", "roll", false, 0.25, 1 } }));

    const auto json = juce::JSON::toString (writeGestureOverrides (edits), true);
    EXPECT_TRUE (json.startsWith (
        R"([{"drop": 17, "track": "Kick.wav", "kind": "filter", "on": false, "peak": 0.85, "depth": 0.0})"))
        << json;

    std::vector<GestureOverride> read;
    EXPECT_TRUE (readGestureOverrides (juce::JSON::parse (json), read));
    EXPECT_EQ (read, edits);

    for (const auto* invalid :
         { "{}",
           "[1]",
           R"([{"drop": 9, "track": "a", "kind": "roll"}, {"drop": 9, "track": "a", "kind": "sweep"}])",
           R"([{"drop": 0, "track": "a", "kind": "roll"}])",
           R"([{"drop": 1e99, "track": "a", "kind": "roll"}])",
           R"([{"drop": 9, "track": "", "kind": "roll"}])" })
    {
        EXPECT_FALSE (readGestureOverrides (juce::JSON::parse (invalid), read)) << invalid;
        EXPECT_EQ (read, edits) << invalid;
    }

    clearGestureOverride (read, 17, "Kick.wav", "roll");
    EXPECT_EQ (read.size(), 1u);
    EXPECT_TRUE (readGestureOverrides (juce::JSON::parse ("[]"), read));
    EXPECT_TRUE (read.empty());
}
