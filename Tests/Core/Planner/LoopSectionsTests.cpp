#include "Planner/LoopSections.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (LoopSections, BeginDropsWithTheLoop)
{
    const std::vector<SectionOutline> song { { "intro", 12 }, { "breakdown", 8 }, { "drop", 20 }, { "outro", 24 } };

    const struct
    {
        int loopBars;
        std::vector<int> expected;
    } cases[] {
        { 0, { 12, 8, 20, 24 } },  { 4, { 12, 8, 20, 24 } },  { 8, { 12, 4, 24, 24 } },  { 16, { 12, 4, 24, 24 } },
        { 18, { 12, 6, 22, 24 } }, { 32, { 12, 8, 20, 24 } }, { 64, { 12, 8, 20, 24 } },
    };

    for (const auto& [loopBars, expected] : cases)
    {
        auto sections = makeSections (song);
        startDropsWithLoops (sections, loopBars);
        std::vector<int> lengths;

        for (const auto& section : sections)
            lengths.push_back (section.bars);

        EXPECT_EQ (lengths, expected) << loopBars;
        EXPECT_EQ (sections.back().endBar, 64);
    }
}
