#include "Planner/LoopClassification.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (LoopClassification, TellsCarriersFromAccentsAndFindsLoopsThatGoTogether)
{
    PlannerMaterial material (16);
    material.addTrack ("vocal", "Vocal", playsIn ({ { 1, 4 }, { 9, 12 } }));
    material.addTrack ("harm", "Stab", playsIn ({ { 1, 3 }, { 9, 12 } }));
    material.addTrack ("drums", "Drums", playsIn ({ { 1, 4 }, { 9, 12 } }, 0.5));
    material.addTrack ("harm", "Pad", playsAlways());
    material.addTrack ("bass", "Bass", playsAlways());

    const auto result = classifyLoops (material.input);

    struct Expected
    {
        LoopClass loopClass;
        LoopBinding binding;
        std::uint64_t boundTo;
        int period;
        bool patterned;
    };

    const std::vector<Expected> expected { { LoopClass::carrier, LoopBinding::bound, 0, 8, true },
                                           { LoopClass::accent, LoopBinding::independent, 0, 16, true },
                                           { LoopClass::addition, LoopBinding::bound, 0, 8, true },
                                           { LoopClass::carrier, LoopBinding::unknown, 0, 16, false },
                                           { LoopClass::addition, LoopBinding::unknown, 0, 16, false } };
    ASSERT_EQ (result.loops.size(), expected.size());

    for (std::size_t i = 0; i < expected.size(); ++i)
    {
        SCOPED_TRACE (material.input.tracks[i].name);
        const auto& loop = result.loops[i];
        EXPECT_EQ (loop.position, i);
        EXPECT_EQ (loop.loopClass, expected[i].loopClass);
        EXPECT_EQ (loop.binding, expected[i].binding);
        EXPECT_EQ (loop.boundTo, expected[i].boundTo);
        EXPECT_EQ (loop.period, expected[i].period);
        EXPECT_EQ (loop.patterned, expected[i].patterned);
    }

    EXPECT_EQ (result.boundCount, 2u);
    EXPECT_EQ (result.phraseBars, 16);
}

TEST (LoopClassification, PhraseIsTheCommonMultipleOfAllPatterns)
{
    PlannerMaterial material (24);
    material.addTrack ("perc", "Four", [] (int bar) { return bar % 4 == 1 ? 0.1 : 0; });
    material.addTrack ("perc", "Six", [] (int bar) { return bar % 6 == 1 ? 0.1 : 0; });

    EXPECT_EQ (classifyLoops (material.input).phraseBars, 12);

    material.input.tracks.back().barActivity = {};
    const auto unmeasured = classifyLoops (material.input);
    EXPECT_FALSE (unmeasured.phraseKnown);
    EXPECT_EQ (unmeasured.loops.front().loopClass, LoopClass::unknown);
}

TEST (LoopClassification, PatternsRepeatOnlyAsWholes)
{
    using Pattern = std::vector<std::uint8_t>;

    for (const auto& [pattern, period] : { std::pair { Pattern { 1, 2, 1, 2, 1, 2, 1, 2 }, 2u },
                                           { Pattern { 3, 3, 3, 3 }, 4u },
                                           { Pattern { 1, 2, 3, 1, 2, 3, 1 }, 7u },
                                           { Pattern { 1 }, 1u },
                                           { Pattern {}, 0u } })
        EXPECT_EQ (patternPeriod (pattern), period);
}
