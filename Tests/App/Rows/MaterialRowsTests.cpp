#include "Rows/MaterialRows.h"

#include <gtest/gtest.h>

TEST (MaterialRows, ShowTheActiveTracks)
{
    Song song;
    song.audio.tracks.resize (3);
    song.audio.tracks[0].role = "off";
    song.audio.tracks[1].name = "Größe";
    song.audio.tracks[1].role = "vocal";
    song.audio.tracks[2].role = "fx";
    song.audio.tracks[2].sendEffect = true;
    song.audio.sources = { { "/a.wav" }, { "/b.wav" }, { "/c.wav" } };
    song.analysis.sections.features.resize (2);
    song.analysis.sections.features[0].levels = { 0.5, 1.5 };
    song.analysis.sections.features[1].levels = { -1 };
    song.analysis.measurements.tracks.resize (3);
    song.analysis.measurements.tracks[1].blocksPerBar = 1;
    song.analysis.measurements.tracks[1].blockPeaks = { 0.25f, 0.5f };

    auto rows = materialTrackRows (song);
    ASSERT_EQ (rows.size(), 2u);
    EXPECT_EQ (rows[0].name, juce::String::fromUTF8 ("Größe"));
    EXPECT_EQ (rows[0].role, 5);
    EXPECT_EQ (rows[0].sourceName, "/b.wav");
    EXPECT_EQ (rows[0].note, "");
    EXPECT_EQ (rows[0].laneValues, (std::vector { 0.5f, 0.0f }));
    EXPECT_EQ (rows[0].wavePeaks, (std::vector { 0.25f, 0.5f })) << "the analysis drew it";
    EXPECT_TRUE (rows[1].note.startsWith ("Return path."));
    EXPECT_EQ (rows[1].laneValues, (std::vector { 1.0f, 0.0f }));

    song.pictures = { { { 1, 2, 3 }, 3, 3 }, {} };
    EXPECT_EQ (materialTrackRows (song)[0].wavePointsPerBar, 3);
}

TEST (MaterialRows, ShowSectionsAndRoles)
{
    const std::vector<tarnik::SectionSummary> sections { { "Intro", 1, 8 }, { "Drop", 9, 24 } };
    const auto rows = sectionRowsFromSummaries (sections);
    EXPECT_EQ (rows[1].label, "Drop");
    EXPECT_EQ (rows[1].startBar, 9);
    EXPECT_EQ (rows[1].toBar, 25);
    EXPECT_EQ (lastSectionBar (sections), 24);
    EXPECT_EQ (lastSectionBar ({}), 0);

    EXPECT_EQ (roleActivityMasks ({ { .roleLevels = { 0.3, 0.25, 0, 0, 0, 0, 1 } } }, 0.25),
               std::vector<std::uint8_t> { 0b1000001 });

    for (const auto& [key, index] : { std::pair { "kick", 0 }, { "vocal", 5 }, { "fx", 6 }, { "off", 6 } })
        EXPECT_EQ (roleIndexFromKey (key), index) << key;

    for (const auto& [index, key] : { std::pair { 2, "perc" }, { 7, "fx" }, { -1, "fx" } })
        EXPECT_EQ (roleKeyFromIndex (index), key) << index;
}
