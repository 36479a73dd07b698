#include "Projects/AbletonPaths.h"

#include <gtest/gtest.h>

TEST (AbletonPaths, LeadFromTheSetToTheSample)
{
    struct Case
    {
        const char *from, *to;
        bool ignoreCase;
        const char* expected;
    };
    for (const auto& [from, to, ignoreCase, expected] : {
             Case { "D:\\Music\\Sets", "D:\\Music\\Audio\\a.wav", true, "../Audio/a.wav" },
             Case { "D:\\Music", "d:/music/a.wav", true, "a.wav" },
             Case { "D:\\Music", "D:\\Music", true, "" },
             Case { "D:\\Music", "E:\\Music\\a.wav", true, "E:\\Music\\a.wav" },
             Case { "/home/me/Sets", "/home/me/sets/a.wav", false, "../sets/a.wav" },
             Case { "/home/me", "/mnt/a.wav", false, "/mnt/a.wav" },
             Case { "/Volumes/One/Sets", "/Volumes/Two/a.wav", true, "/Volumes/Two/a.wav" },
             Case { "\\\\server\\one", "\\\\server\\two\\a.wav", true, "\\\\server\\two\\a.wav" },
         })
        EXPECT_EQ (relativeSamplePath (from, to, ignoreCase), expected) << from;

    EXPECT_EQ (abletonSamplePath (juce::File ("/a/Sets/New"), juce::File ("/a/Audio/x.wav")).joinIntoString ("|"),
               "||Audio");
    EXPECT_EQ (abletonSamplePath (juce::File ("/a/Sets"), juce::File ("/a/Sets/x.wav")).size(), 0);
    EXPECT_EQ (foldersAndFileOf ("D:\\Music\\a.wav").joinIntoString ("|"), "Music|a.wav");
}
