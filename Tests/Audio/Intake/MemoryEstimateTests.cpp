#include "Intake/MemoryEstimate.h"

#include <gtest/gtest.h>
#include <limits>

using QvxAudioLoader::Mode;

TEST (MemoryEstimate, CountsWhatStaysInMemory)
{
    constexpr std::uint64_t hour = 3600ull * 22050 * 4;
    const std::vector stems { 3600.0, 1800.0, 3600.0 };

    EXPECT_EQ (estimateStemMemory ({}, Mode::Stems), 0);
    EXPECT_EQ (estimateStemMemory (stems, Mode::Stems), 2 * hour + hour / 2 + 3 * hour);
    EXPECT_EQ (estimateStemMemory (std::vector { 3600.0 }, Mode::FullMix), 4 * hour + 3 * hour);
}

TEST (MemoryEstimate, RefusesLengthsBeyondCounting)
{
    for (const auto seconds : { 1e15, std::numeric_limits<double>::infinity() })
        EXPECT_TRUE (exceedsMemoryShare (estimateStemMemory (std::vector { seconds }, Mode::Stems), 1ull << 40, 60));
}

TEST (MemoryEstimate, ComparesTheNeedWithAShareOfTheMemory)
{
    constexpr std::uint64_t memory = 16ull << 30;
    constexpr std::uint64_t share = memory / 10 * 6 + 2;

    EXPECT_FALSE (exceedsMemoryShare (share, memory, 60));
    EXPECT_TRUE (exceedsMemoryShare (share + 1, memory, 60));
    EXPECT_TRUE (exceedsMemoryShare (0, memory, 101));
}
