#include "Logic/LogicMarkers.h"

#include "LogicTemplate.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (LogicMarkers, NamesAreEscaped)
{
    const std::pair<std::string, std::string> cases[] { { "Drop", "Drop" },     { "A{b}\\c", "A\\{b\\}\\\\c" },
                                                        { "\u00e9", "\\'e9" },  { "\u20ac", "\\u8364?" },
                                                        { "\ufffd", "\\u-3?" }, { "a\tb", "ab" } };

    for (const auto& [name, text] : cases)
    {
        const auto document = markerRtf (name);
        EXPECT_EQ (document.substr (0, 6), "{\\rtf1");
        EXPECT_EQ (document.substr (376), text + "}");
    }
}

TEST (LogicMarkers, EachHasAnEventAndAText)
{
    auto project = LogicTemplate::make (1);
    int texts = 0;
    EXPECT_EQ (writeMarkers (project, { { 0, "Intro" }, { 8, "two\nlines" }, { -1, "" }, { 16, "Drop" } }, texts), 2);
    EXPECT_EQ (texts, 2);

    const auto& events = project.blocks[4].payload;
    ASSERT_EQ (events.size(), 2 * 48 + 16u);
    EXPECT_EQ (read32 (events, 4), 38400u);
    EXPECT_EQ (read32 (events, 48 + 4), 53760u);
    EXPECT_EQ (read32 (project.blocks[0].payload, 464), 38400u);
    EXPECT_EQ (read32 (project.blocks[0].payload, 472), 53760u);

    const auto& text = project.blocks[7];
    EXPECT_EQ (text.tag, "qSxT");
    EXPECT_EQ (read32 (text.header, 10), read32 (events, 48 + 16));
    EXPECT_EQ (text.payload.substr (98), markerRtf ("Drop"));
    EXPECT_EQ (read32 (text.payload, 20), text.payload.size());
}

TEST (LogicMarkers, AreCountedWhenTheProjectCantHoldThem)
{
    auto project = LogicTemplate::make (1);
    int texts = 0;
    EXPECT_EQ (writeMarkers (project, std::vector<LogicMarker> (20000), texts), 3617);
    EXPECT_EQ (texts, 16383);

    project = LogicTemplate::make (1);
    project.blocks.erase (project.blocks.begin() + 3);
    EXPECT_EQ (writeMarkers (project, { { 0, "Intro" } }, texts), 1);
    EXPECT_EQ (texts, 0);
}
