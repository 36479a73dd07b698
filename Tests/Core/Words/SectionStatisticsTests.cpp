#include "Words/SectionLabels.h"
#include "Words/SectionStatistics.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (SectionStatistics, KnowsEveryKindOfAVocabularyAndNoOther)
{
    for (const auto vocabulary : allVocabularies)
    {
        for (const auto& [word, key] : sectionLabels (vocabulary))
        {
            SCOPED_TRACE (word);
            const auto length = sectionLengthStats (vocabulary, key);
            const auto position = sectionPositionQuantiles (vocabulary, key);

            ASSERT_TRUE (length && position && sectionKindShare (vocabulary, key));
            EXPECT_GT (sectionKindCaseCount (vocabulary, key), 0);
            EXPECT_LE (length->minimum, length->lowerQuartile);
            EXPECT_LE (length->lowerQuartile, length->median);
            EXPECT_LE (length->median, length->upperQuartile);
            EXPECT_LE (length->upperQuartile, length->maximum);
            EXPECT_LE (position->lowerQuartile, position->median);
            EXPECT_LE (position->median, position->upperQuartile);
        }

        EXPECT_FALSE (sectionLengthStats (vocabulary, "ende"));
        EXPECT_EQ (sectionKindCaseCount (vocabulary, "ende"), 0);
    }

    EXPECT_FALSE (sectionKindShare (Vocabulary::Rock, "drop"));
}

TEST (SectionStatistics, TellsHowLikelyOneKindFollowsAnother)
{
    struct Case
    {
        Vocabulary vocabulary;
        const char *from, *to;
        std::optional<double> expected;
    };

    for (const auto& [vocabulary, from, to, expected] : { Case { Vocabulary::Electronic, "breakdown", "drop", 0.8593 },
                                                          { Vocabulary::Electronic, "outro", "ende", 0.8728 },
                                                          { Vocabulary::Electronic, "drop", "intro", std::nullopt },
                                                          { Vocabulary::Electronic, "verse", "drop", std::nullopt },
                                                          { Vocabulary::Pop, "verse", "chorus", 486.0 / 871 },
                                                          { Vocabulary::Pop, "outro", "outro", 1.0 / 6 },
                                                          { Vocabulary::Pop, "outro", "ende", std::nullopt },
                                                          { Vocabulary::Rock, "chorus", "solo", 47.0 / 290 },
                                                          { Vocabulary::Rock, "outro", "solo", 1.0 / 7 } })
        EXPECT_EQ (sectionTransitionProbability (vocabulary, from, to), expected) << from << " to " << to;
}
