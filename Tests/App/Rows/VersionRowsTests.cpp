#include "Rows/VersionRows.h"

#include <gtest/gtest.h>

TEST (VersionRows, ShowSectionsAndTracks)
{
    const auto sections = versionSectionRows ({ { .key = "altintro", .startBar = 1, .endBar = 16 } });
    EXPECT_EQ (sections[0].label, "Intro (no beat)");
    EXPECT_EQ (sections[0].toBar, 17);

    Song song;
    song.audio.tracks.resize (2);
    song.audio.tracks[0].sendEffect = true;
    tarnik::ArrangementVersion version;
    version.lanes = { { { 0.5f, 2, -1 }, {} }, { { 1 }, {} }, { { 1 }, {} } };

    auto rows = proposalTrackRows (song, version);
    ASSERT_EQ (rows.size(), 2u);
    EXPECT_EQ (rows[0].laneValues, (std::vector { 0.5f, 1.0f, 0.0f }));
    EXPECT_EQ (rows[0].note, "Return path. The proposal keeps it as the tail of the other tracks.");

    version.lanes.resize (1);
    EXPECT_EQ (proposalTrackRows (song, version).size(), 1u);
}

TEST (VersionRows, MarkMaterialThatWasMoved)
{
    tarnik::ArrangementVersion version;
    version.bars = 32;
    version.clips = { { .fromBar = 1, .toBar = 4, .sourceStart = 1 },
                      { .fromBar = 5, .toBar = 8, .sourceStart = 1 },
                      { .track = 1, .fromBar = 9, .toBar = 12, .sourceStart = 9, .moved = true },
                      { .fromBar = 31, .toBar = 40, .sourceStart = 1 } };
    EXPECT_TRUE (movedBarRanges (version).empty()) << "it isn't built";

    version.built = true;
    EXPECT_EQ (movedBarRanges (version), (std::vector<juce::Range<int>> { { 5, 13 }, { 31, 33 } }));
    EXPECT_EQ (movedBarSpans (version)[0], (std::pair { 0.125f, 0.375f }));
}
