#include "Basics/JsonValues.h"
#include "Intake/CachedLoad.h"
#include "Reporting/WaveMeasure.h"
#include "Support/SongFiles.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (WaveMeasure, NamesWhatIsDrawnButNotHeard)
{
    const TemporaryFolder folder;
    const auto files = writeSong (folder.folder);
    auto loaded = QvxCachedLoad::run ({ .files = files });

    Song song;
    song.audio = std::move (loaded.audio);
    song.analysis = std::move (loaded.analysis);

    const auto measure = [&song]
    {
        const auto entry = jsonObject();
        WaveMeasure waves (song);
        waves.addOriginal (entry);
        waves.measureWaveVsAudio();
        return entry["wave_vs_audio"].toString();
    };

    EXPECT_EQ (measure(), "");

    // The pad plays in 56 of the 64 bars.
    juce::File (files[2]).deleteFile();
    const auto silent = juce::StringArray::fromTokens (measure(), ";", {});
    EXPECT_EQ (silent[0], "2:0");
    EXPECT_GT (silent.size(), 56 * 64 / 2);
    EXPECT_LE (silent.size(), 56 * 64);
}
