#include "Projects/AbletonFileData.h"

#include <gtest/gtest.h>

TEST (AbletonFileData, KeepsPathsInTheFormOfTheirSystem)
{
    EXPECT_EQ (abletonFileData ("D:\\"), "44003A005C000000");

    const auto alias =
        abletonFileData ("/Users/me/" + juce::String::repeatedString ("long ", 10) + juce::String::fromUTF8 ("ü.wav"));
    for (const auto& line : juce::StringArray::fromLines (alias))
        EXPECT_LE (line.length(), 80);

    juce::MemoryBlock bytes;
    bytes.loadFromHexString (alias);
    EXPECT_EQ (juce::ByteOrder::bigEndianShort (bytes.begin() + 4), bytes.getSize());
    EXPECT_EQ (juce::String::fromUTF8 (bytes.begin() + 51, 31), "long long long lon#FFFFFFFF.wav");
}
