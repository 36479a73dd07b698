#include "Loopcloud/QvxLcSources.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (QvxLcSources, FindsLoopsByNameAndPrefersTheRightContent)
{
    TemporaryFolder folder;
    for (const auto* path : { "a/Kick.WAV",
                              "b/kick.wav",
                              "c/bass.flac",
                              "c/bass.wav",
                              ".trash/pad.wav",
                              "pads_Exported/pad.wav",
                              "pad_generated_1.wav",
                              "pad.txt" })
    {
        folder.file (path).create();
        folder.file (path).replaceWithText (path);
    }

    QvxLcSession session;
    const auto kickHash = fileDigest (folder.file ("b/kick.wav"));
    const auto noHash = juce::String::repeatedString ("0", 64);
    session.sources = { { "1", "kick.wav", kickHash, 120 },
                        { "2", "Bass", noHash, 0 },
                        { "3", "pad", noHash, 0 },
                        { "4", "Packs\\KICK.wav", noHash, 0 } };

    const auto sources = findLoopcloudSources (session, folder.folder);
    EXPECT_EQ (sources.missing, juce::StringArray ("pad"));
    ASSERT_EQ (sources.found.size(), 3);
    EXPECT_EQ (sources.found[0].uuid, "1");
    EXPECT_EQ (sources.found[0].bpm, 120);
    EXPECT_EQ (sources.found[0].file, folder.file ("b/kick.wav"));
    EXPECT_TRUE (sources.found[0].hashMatched);
    EXPECT_EQ (sources.found[1].file, folder.file ("c/bass.flac"));
    EXPECT_FALSE (sources.found[1].hashMatched);
    EXPECT_EQ (sources.found[2].file, folder.file ("a/Kick.WAV"));

    EXPECT_EQ (findLoopcloudSources (session, folder.file ("missing")).missing.size(), 4);
}
