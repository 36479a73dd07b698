#include "Logic/LogicTimeline.h"

#include "LogicTemplate.h"

#include <gtest/gtest.h>
#include <limits>

using namespace tarnik;

TEST (LogicTimeline, TempoStandsInItsEventAndThreeTimesInTheSong)
{
    auto project = LogicTemplate::make (1);
    const auto result = writeTempoMap (project, 97.5, 4, 4, {});
    EXPECT_EQ (result.error, "");
    EXPECT_EQ (result.tempoEvents, 1);

    const auto image = writeProjectData (project);
    for (const std::size_t place : { 170, 258, 958 })
        EXPECT_EQ (read32 (image, place), 975000u);

    const auto& events = project.blocks[1].payload;
    ASSERT_EQ (events.size(), 48u);
    EXPECT_EQ (read64 (events, 4), 38400u);
    EXPECT_EQ (read32 (events, 16), 975000u);
    EXPECT_EQ (read32 (events, 20), 0x88400000u);
    EXPECT_EQ (read32 (events, 24), 7200000u);
    EXPECT_EQ (events.substr (32), eventListEnd);
}

TEST (LogicTimeline, TempoPointsTellTheirTime)
{
    int leftOut = 0;
    const auto events = buildTempoEvents ({ { 1920, 60 }, { 960, -1 }, { 0, 120 } }, leftOut);
    ASSERT_EQ (events.size(), 64u);
    EXPECT_EQ (leftOut, 1);
    EXPECT_EQ (read32 (events, 32 + 24), 7202000u);

    EXPECT_EQ (buildTempoEvents ({ { 960, 120 }, { 1920, 120 } }, leftOut), "");
    EXPECT_EQ (leftOut, 2);
}

TEST (LogicTimeline, ImpossibleTemposAndSignaturesAreRefused)
{
    const std::string noTempo = "tempo map has no initial point";
    const std::string noSignature = "time signature sequence is missing or unsupported";
    const auto infinity = std::numeric_limits<double>::infinity();

    struct Case
    {
        double tempo;
        int numerator;
        int denominator;
        std::string error;
    };
    const Case cases[] { { 120, 3, 4, "" },
                         { 120, 7, 8, "" },
                         { 0, 4, 4, noTempo },
                         { infinity, 4, 4, noTempo },
                         { infinity - infinity, 4, 4, noTempo },
                         { 429497, 4, 4, noTempo },
                         { 120, 4, 3, noSignature },
                         { 120, 0, 4, noSignature },
                         { 120, 256, 4, noSignature },
                         { 120, 4, 0, noSignature } };

    for (const auto& [tempo, numerator, denominator, error] : cases)
    {
        auto project = LogicTemplate::make (1);
        EXPECT_EQ (writeTempoMap (project, tempo, numerator, denominator, {}).error, error);

        if (error.empty())
        {
            EXPECT_EQ (read8 (project.blocks[2].payload, 11), denominator == 8 ? 3 : 2);
            EXPECT_EQ (read8 (project.blocks[2].payload, 12), numerator);
        }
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
        EXPECT_TRUE (setSongEnd (project, last, { {} }));
        EXPECT_EQ (read32 (LogicTemplate::find (project, "qeSM").payload, 82), end);
        EXPECT_EQ (read32 (project.blocks[0].payload, 384), end + 38400);
        EXPECT_EQ (read32 (project.blocks[0].payload, 1084), end + 38400);
    }

    auto project = LogicTemplate::make (1);
    EXPECT_FALSE (setSongEnd (project, 0xf0000001, { {} }));
    write32 (project.blocks[0].payload, 1084, 1);
    EXPECT_FALSE (setSongEnd (project, 500000, { {} }));
    EXPECT_EQ (read32 (project.blocks[0].payload, 384), 529920u);
}
