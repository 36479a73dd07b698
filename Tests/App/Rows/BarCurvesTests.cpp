#include "Rows/BarCurves.h"

#include <gtest/gtest.h>

using Floats = std::vector<float>;

TEST (BarCurves, GoFromTheQuietestBarToTheLoudest)
{
    EXPECT_EQ (normaliseBarEnergy ({ { .level = 2 }, { .level = 4 }, { .level = 3 } }), (Floats { 0, 1, 0.5f }));
    EXPECT_EQ (normaliseBarEnergy ({ { .level = 2 }, { .level = 2 } }), (Floats { 0.5f, 0.5f }));
    EXPECT_TRUE (normaliseBarEnergy ({}).empty());

    tarnik::ArrangementVersion version;
    version.bars = 3;
    version.lanes = { { { 1, -1, 2 }, {} }, { { 1, 1 }, {} } };
    EXPECT_TRUE (proposalEnergyCurve (version).empty()) << "it isn't built";

    version.built = true;
    EXPECT_EQ (proposalEnergyCurve (version), (Floats { 1, 0, 1 }));
    EXPECT_EQ (proposalMeanGainCurve (version), (Floats { 1, 0.5f, 1 }));
}

TEST (BarCurves, ShowHowMuchOfTheSongSounds)
{
    Song song;
    song.audio.tracks.resize (3);
    song.audio.tracks[1].role = "off";
    auto& measurements = song.analysis.measurements;
    measurements.bars = 3;
    measurements.tracks.resize (3);
    measurements.tracks[0].barActivity = { 1, 0, 0 };
    measurements.tracks[2].barActivity = { 3, 2 };

    tarnik::ArrangementVersion version;
    version.built = true;
    version.bars = 2;
    version.lanes = { { { 0, 0 }, { 2, 1 } }, { { 0, 0 }, {} } };
    EXPECT_TRUE (originalEnergyCurve (song, version).empty()) << "it is too short to tell";

    measurements.detailed = true;
    EXPECT_EQ (originalEnergyCurve (song, version), (Floats { 1, 0.5f, 0 }));

    song.analysis.loopCheck.withholdStructure = true;
    EXPECT_EQ (originalEnergyCurve (song, version), (Floats { 0.5f, 1 })) << "loops follow the version";

    version.lanes.pop_back();
    EXPECT_TRUE (originalEnergyCurve (song, version).empty());
}
