#include "Logic/LogicTimeline.h"

#include "LogicTemplate.h"

#include <gtest/gtest.h>
#include <limits>

using namespace tarnik;

TEST (LogicTimeline, TempoStandsInItsEventAndThreeTimesInTheSong)
{
    auto project = LogicTemplate::make (1);
    const auto result = writeTempoMap (project, 97.5, {});
    EXPECT_EQ (result.error, "");

    const auto image = writeProjectData (project);
    for (const std::size_t place : { 170, 258, 958 })
        EXPECT_EQ (read32 (image, place), 975000u);

    EXPECT_EQ (read8 (project.blocks[2].payload, 11), 2) << "quarters";
    EXPECT_EQ (read8 (project.blocks[2].payload, 12), 4);

    const auto& events = project.blocks[1].payload;
    ASSERT_EQ (events.size(), 48u);
    EXPECT_EQ (read64 (events, 4), 38400u);
    EXPECT_EQ (read32 (events, 16), 975000u);
    EXPECT_EQ (read32 (events, 20), 0x88400000u);
    EXPECT_EQ (read32 (events, 24), 7200000u);
    EXPECT_EQ (events.substr (32), eventListEnd);
}

TEST (LogicTimeline, ImpossibleTemposAreRefused)
{
    const auto infinity = std::numeric_limits<double>::infinity();

    for (const auto tempo : { 0.0, infinity, infinity - infinity, 429497.0 })
    {
        auto project = LogicTemplate::make (1);
        EXPECT_EQ (writeTempoMap (project, tempo, {}).error, "tempo map has no initial point") << tempo;
    }
}

TEST (LogicTimeline, SongEndsABarAfterItsLastRegion)
{
    const std::pair<std::uint64_t, std::uint32_t> cases[] { { 38400, 491520 },
                                                            { 500000, 506880 },
                                                            { 3840 * 200, 3840 * 201 } };

    for (const auto& [last, end] : cases)
    {
        auto project = LogicTemplate::make (1);
        EXPECT_TRUE (setSongEnd (project, last));
        EXPECT_EQ (read32 (LogicTemplate::find (project, "qeSM").payload, 82), end);
        EXPECT_EQ (read32 (project.blocks[0].payload, 384), end + 38400);
        EXPECT_EQ (read32 (project.blocks[0].payload, 1084), end + 38400);
    }

    auto project = LogicTemplate::make (1);
    EXPECT_FALSE (setSongEnd (project, 0xf0000001));
    write32 (project.blocks[0].payload, 1084, 1);
    EXPECT_FALSE (setSongEnd (project, 500000));
    EXPECT_EQ (read32 (project.blocks[0].payload, 384), 529920u);
}
