#include "Saving/AuditionGains.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (AuditionGains, BelongToTheTracksThatAreUsed)
{
    const TemporaryFolder folder;
    Services services;
    ASSERT_TRUE (services.library.openLibraryDatabase (folder.file ("library.db")));

    Song song;
    song.source.files = { folder.file ("Song/Click.wav").getFullPathName() };
    for (const auto& [key, role] : { std::pair ("Click#0", "off"), { "Bass#1", "bass" }, { "Vox#2", "vocal" } })
    {
        auto& track = song.audio.tracks.emplace_back();
        track.key = key;
        track.role = role;
    }

    saveTrackAuditionGain (services, song, 1, 0.25f);
    saveTrackAuditionGain (services, song, 2, 0.5f); // there is no third one
    EXPECT_EQ (loadAuditionGains (services, song), std::vector<float> ({ 1, 0.25f }));

    // The click track is used after all: the volume stays with its track.
    song.audio.tracks[0].role = "perc";
    EXPECT_EQ (loadAuditionGains (services, song), std::vector<float> ({ 1, 1, 0.25f }));

    saveTrackAuditionGain (services, song, 0, 1.7f);
    EXPECT_EQ (loadAuditionGains (services, song)[0], 1);
}
