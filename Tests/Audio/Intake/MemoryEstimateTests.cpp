#include "Intake/MemoryEstimate.h"

#include <gtest/gtest.h>
#include <limits>

TEST (MemoryEstimate, CountsEveryTrackAndTheFourLargestDecodings)
{
    const StemSize stem { 10, 44100, 2 };
    constexpr std::uint64_t kept = 10 * 22050 * 4;
    constexpr std::uint64_t decoding = 10 * (2 * 44100 * 12 + 2 * 22050 * 8);

    EXPECT_EQ (estimateStemMemory ({}), 0);
    EXPECT_EQ (estimateStemMemory (std::vector { stem }), kept + decoding);
    EXPECT_EQ (estimateStemMemory (std::vector { StemSize { 0, 44100, 2 }, stem, stem, stem, stem, stem, stem }),
               6 * kept + 4 * decoding);
}

TEST (MemoryEstimate, KnowsNoNeedForImpossibleSizes)
{
    const auto infinity = std::numeric_limits<double>::infinity();
    for (const auto& stem : { StemSize { 10, 44100, 0 },
                              StemSize { 10, 44100, 300 },
                              StemSize { -1, 44100, 2 },
                              StemSize { 10, 0, 2 },
                              StemSize { infinity, 44100, 2 },
                              StemSize { 1e15, 44100, 2 } })
        EXPECT_EQ (estimateStemMemory (std::vector { StemSize { 10, 44100, 2 }, stem }), std::nullopt)
            << stem.seconds << " s, " << stem.sampleRate << " Hz, " << stem.channels << " channels";

    const StemSize nearlyTooLarge { 1.2e13, 44100, 2 };
    EXPECT_TRUE (estimateStemMemory (std::vector { nearlyTooLarge }).has_value());
    EXPECT_EQ (estimateStemMemory (std::vector { nearlyTooLarge, nearlyTooLarge }), std::nullopt);
}

TEST (MemoryEstimate, ComparesTheNeedWithAShareOfTheMemory)
{
    constexpr std::uint64_t memory = 16ull << 30;
    constexpr std::uint64_t share = memory / 10 * 6 + 2;

    EXPECT_FALSE (exceedsMemoryShare (share, memory, 60));
    EXPECT_TRUE (exceedsMemoryShare (share + 1, memory, 60));
    EXPECT_TRUE (exceedsMemoryShare (0, memory, 101));
}
