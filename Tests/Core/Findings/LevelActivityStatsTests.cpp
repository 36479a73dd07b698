#include "Findings/LevelActivityStats.h"

#include <gtest/gtest.h>

using namespace tarnik;

using BarClasses = std::vector<std::uint8_t>;

/** A track that is active where its classes aren't 0. */
static AssessedTrack makeTrack (const std::string& role, const BarClasses& classes)
{
    AssessedTrack track;
    track.role = role;
    track.bars = classes.size();
    track.barClasses = classes;
    return track;
}

TEST (LevelActivityStats, TakesThePeakOfTheSumOrOfAnUnusedMixFile)
{
    std::vector<float> wave (5000, 0.25f), opposite (3000, -0.25f);
    wave[4500] = -0.75f;
    std::vector<AssessedTrack> tracks (2);
    tracks[0].samples = wave;
    tracks[1].samples = opposite;

    std::vector<TrackLevelRow> rows { { "Summer Pad", 0.9, false, true },
                                      { "Summer Strings", 0, true, false },
                                      { "Song MIXDOWN 2", 0.5, false, true } };
    EXPECT_EQ (levelAndActivityStats (rows, tracks, 8).peak, 0.75);
    EXPECT_FALSE (levelAndActivityStats (rows, tracks, 8).peakFromMixFile);

    rows[2].used = false;
    EXPECT_EQ (levelAndActivityStats (rows, tracks, 8).peak, 0.5);
    EXPECT_TRUE (levelAndActivityStats (rows, tracks, 8).peakFromMixFile);
}

TEST (LevelActivityStats, FindsTheLongestPauseOfTheRhythm)
{
    BarClasses kick (100, 1), drums (100, 0);
    std::fill (kick.begin() + 10, kick.begin() + 37, 0); // only bars 36 and 37 lie in the measured part
    std::fill (kick.begin() + 90, kick.end(), 0);
    std::vector tracks { makeTrack ("drums", drums), makeTrack ("kick", kick) };

    auto stats = levelAndActivityStats ({}, tracks, 100);
    EXPECT_EQ (stats.rhythmTrackIndex, 1u);
    EXPECT_EQ (stats.longestRhythmPause, 10);
    EXPECT_EQ (stats.longestRhythmPauseStart, 91);
    EXPECT_FALSE (stats.noLongRhythmPause);

    tracks[1].bars = 92;
    stats = levelAndActivityStats ({}, tracks, 100);
    EXPECT_EQ (stats.longestRhythmPause, 2);
    EXPECT_EQ (stats.longestRhythmPauseStart, 36);
    EXPECT_TRUE (stats.noLongRhythmPause);

    tracks[1].role = "perc";
    EXPECT_EQ (levelAndActivityStats ({}, tracks, 100).longestRhythmPauseStart, 36);
    EXPECT_EQ (levelAndActivityStats ({}, tracks, 100).longestRhythmPause, 65);

    tracks[0].role = "perc";
    EXPECT_FALSE (levelAndActivityStats ({}, tracks, 100).rhythmTrackFound);

    EXPECT_EQ (firstBarOfRhythmPauses (180), 63); // 0.35 × 180 lies just below 63
}

TEST (LevelActivityStats, ComparesTheEndingWithTheMedian)
{
    for (const auto& [bars, firstBar, lastBar] :
         { std::tuple { 8, 1, 1 }, { 12, 1, 4 }, { 17, 2, 9 }, { 100, 85, 92 } })
    {
        LevelActivityStats stats;
        stats.tracksPerBar.assign ((std::size_t) bars, 5);
        const auto ending = endingDensity (stats, (std::uint64_t) bars);
        EXPECT_EQ (ending.firstBar, firstBar);
        EXPECT_EQ (ending.lastBar, lastBar);
        EXPECT_EQ (ending.meanTracks, 5);
    }

    LevelActivityStats stats;
    stats.medianTracksPerBar = 5;
    stats.tracksPerBar = { 4, 4, 4, 4, 3, 3, 3, 3, 0, 0, 0, 0, 0, 0, 0, 0 };
    EXPECT_TRUE (endingDensity (stats, 16).keepsDensity); // 3.5 is exactly 70 %
    stats.tracksPerBar[0] = 3;
    EXPECT_FALSE (endingDensity (stats, 16).keepsDensity);
}

TEST (LevelActivityStats, ListsLongRunsAndBarelyUsedTracks)
{
    std::vector<AssessedTrack> tracks (5);
    tracks[0].role = "kick";

    for (std::size_t i = 0; i < tracks.size(); ++i)
    {
        tracks[i].longestActiveRun = std::vector { 200, 64, 63, 0, 6 }[i];
        tracks[i].activeBars = std::vector { 200, 64, 5, 0, 6 }[i];
    }

    const auto stats = levelAndActivityStats ({}, tracks, 100);
    EXPECT_EQ (stats.longRunTracks, (std::vector<std::uint64_t> { 1 }));
    EXPECT_EQ (stats.barelyUsedTracks, (std::vector<std::uint64_t> { 2 }));
}
