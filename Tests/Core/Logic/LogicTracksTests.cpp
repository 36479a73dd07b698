#include "Logic/LogicTracks.h"

#include "Logic/LogicChannelObjects.h"
#include "LogicTemplate.h"

#include <gtest/gtest.h>

using namespace tarnik;

static std::vector<std::string> makeNames (int count)
{
    std::vector<std::string> names;
    for (int i = 1; i <= count; ++i)
        names.push_back ("Stem " + std::to_string (i));
    return names;
}

static std::vector<std::string> trackNames (const LogicProjectData& project)
{
    const auto blocks = toBlockBytes (project);
    std::vector<std::string> names;
    for (const auto& object : listAudioChannelObjects (blocks))
    {
        const auto& bytes = blocks[object.block].bytes;
        names.push_back (bytes.substr (196, read16 (bytes, 194)));
    }
    return names;
}

TEST (LogicTracks, ProjectGetsAsManyTracksAsItNeeds)
{
    for (const auto count : { 1, 2, 3, 64 })
    {
        auto project = LogicTemplate::make (1);
        std::string error;
        ASSERT_TRUE (growAudioTracks (project, LogicTemplate::make (2), count, makeNames (count), error)) << error;
        EXPECT_EQ (trackNames (project), makeNames (count));
        EXPECT_EQ (countAudioTracks (project), 64);
        EXPECT_EQ (parseProjectData (writeProjectData (project)).blocks.size(), project.blocks.size());
    }
}

TEST (LogicTracks, AddedTrackHasItsOwnStripRowAndDrummerEntry)
{
    auto project = LogicTemplate::make (1);
    std::string error;
    ASSERT_TRUE (growAudioTracks (project, LogicTemplate::make (2), 4, {}, error));

    const std::string strip ("\0\x80\xA0\0\0\0\0\0\0\0\0\0\0\0\0\x01", 16);
    const auto objects = LogicTemplate::findAll (project, "ivnE");
    ASSERT_EQ (objects.size(), 6u);
    EXPECT_EQ (objectId (objects[4]), 0x640000u);
    EXPECT_EQ (objects[4].payload.substr (168 + 287), strip);
    EXPECT_EQ (LogicTemplate::findAll (project, "OCuA")[2].payload.substr (189 - 36), strip);

    std::vector<std::uint32_t> rowObjects;
    std::vector<int> rowOrders;
    for (const auto& row : LogicTemplate::findAll (project, "karT"))
        if (objectId (row) == objectIdStep)
        {
            rowObjects.push_back (read32 (row.payload, 6));
            rowOrders.push_back (read8 (row.header, 18));
        }
    EXPECT_EQ (rowObjects, (std::vector<std::uint32_t> { 0x580000, 0x5c0000, 0x600000, 0x640000, 0x680000, 0x500000 }));
    EXPECT_EQ (rowOrders, (std::vector { 1, 2, 3, 4, 5, 6 }));

    const auto& settings = LogicTemplate::find (project, "MneG").payload;
    EXPECT_EQ (settings.substr (36),
               R"({"tracks":{"FIRST":{"keepDrumKit":true},)"
               R"("0080A000-0000-0000-0000-000000000002":{"keepDrumKit":true},)"
               R"("0080A000-0000-0000-0000-000000000004":{"keepDrumKit":true}},"autoSelectRegions":false})");
    EXPECT_EQ (read32 (settings, 28), settings.size() - 36);
}

TEST (LogicTracks, FailureLeavesTheProjectAsItWas)
{
    const auto without = [] (const std::string& tag)
    {
        auto project = LogicTemplate::make (2);
        std::erase_if (project.blocks, [&] (const LogicBlock& block) { return block.tag == tag; });
        return project;
    };
    const auto nested = [] (LogicProjectData project)
    {
        auto& settings = LogicTemplate::find (project, "MneG").payload;
        settings.replace (settings.find ("true"), 4, "{}");
        return project;
    };

    struct Case
    {
        LogicProjectData secondTemplate;
        int count;
        std::string error;
    };
    const Case cases[] { { LogicTemplate::make (2), 0, "target audio count is below the existing count" },
                         { LogicTemplate::make (1), 2, "audio tracks need the unchanged template" },
                         { LogicTemplate::make (2), 65, "free audio channel strip is missing" },
                         { without ("ivnE"), 3, "audio source track is missing" },
                         { without ("gnoS"), 3, "gnoS block is missing" },
                         { without ("MneG"), 3, "drummer state block is missing" },
                         { nested (LogicTemplate::make (2)), 3, "drummer state block is missing" } };

    for (const auto& [secondTemplate, count, expected] : cases)
    {
        auto project = LogicTemplate::make (1);
        std::string error;
        EXPECT_FALSE (growAudioTracks (project, secondTemplate, count, makeNames (count), error));
        EXPECT_EQ (error, expected);
        EXPECT_EQ (writeProjectData (project), writeProjectData (LogicTemplate::make (1)));
    }
}
