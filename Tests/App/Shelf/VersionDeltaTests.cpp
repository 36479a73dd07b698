#include "Shelf/VersionDelta.h"

#include <gtest/gtest.h>

/** Two used tracks and an unused one between them; the first plays in bar 1 and 2 of four, the last in all. */
class VersionDelta : public testing::Test
{
protected:
    VersionDelta()
    {
        tracks[1].role = "off";
        measurements.bars = 4;
        measurements.tracks.resize (3);
        measurements.tracks[0].barActivity = { 3, 1, 0, 0 };
        measurements.tracks[1].barActivity = { 1, 1, 1, 1 };
        measurements.tracks[2].barActivity = { 2, 2, 2, 2 };
    }

    QvxVersionDelta compareWith (const std::vector<std::vector<float>>& gains)
    {
        tarnik::ArrangementVersion version;
        version.bars = static_cast<int> (gains[0].size());

        for (const auto& laneGains : gains)
            version.lanes.push_back ({ laneGains, {} });

        return diffVersions (tracks, measurements, &version);
    }

    std::vector<tarnik::AnalysisTrack> tracks { 3 };
    tarnik::TrackMeasurements measurements;
};

using Codes = std::vector<std::vector<std::uint8_t>>;

TEST_F (VersionDelta, TellsWhatAVersionAddsAndRemoves)
{
    const auto same = compareWith ({ { 1, 0.5f, 0, 0 }, { 1, 1, 1, 3 } });
    EXPECT_EQ (same.codes, (Codes { { 1, 1, 0, 0 }, { 1, 1, 1, 1 } }));
    EXPECT_FALSE (same.changed);
    EXPECT_EQ (same.maxCount, 1);

    const auto shorter = compareWith ({ { 0, 1, 0.4f }, { 0, 1, 1 } });
    EXPECT_EQ (shorter.codes, (Codes { { 2, 1, 3, 0 }, { 2, 1, 1, 2 } }));
    EXPECT_EQ (shorter.removedPerBar, (std::vector<int> { 2, 0, 0, 1 }));
    EXPECT_EQ (shorter.addedPerBar, (std::vector<int> { 0, 0, 1, 0 }));
    EXPECT_EQ (shorter.maxCount, 2);
    EXPECT_EQ (shorter.versionEndBar, 4);
    EXPECT_TRUE (shorter.changed);

    const auto longer = compareWith ({ { 1, 1, 0, 0, 1 }, { 1, 1, 1, 1, 0 } });
    EXPECT_EQ (longer.codes, (Codes { { 1, 1, 0, 0, 3 }, { 1, 1, 1, 1, 0 } }));
    EXPECT_EQ (longer.versionEndBar, 0);

    std::vector<TrackViewRow> rows (3);
    copyDeltaToRows (rows, shorter);
    EXPECT_EQ (rows[1].barChanges, shorter.codes[1]);
    EXPECT_TRUE (rows[2].barChanges.empty());
}

TEST_F (VersionDelta, IsEmptyWithoutAVersion)
{
    const auto delta = diffVersions (tracks, measurements, nullptr);
    EXPECT_TRUE (delta.codes.empty() && delta.addedPerBar.empty() && ! delta.changed);
    EXPECT_EQ (delta.bars, 0);
}
