#include "Editing/VersionAsTemplate.h"

#include <gtest/gtest.h>

TEST (VersionAsTemplate, OnlyAVersionThatFollowsItsTemplateMakesOne)
{
    tarnik::TemplateRecord base;
    base.tempo = 128;
    base.sections = { { "intro", 8, 30 }, { "buildup", 8, 60, 1, true }, { "drop", 16, 95 } };

    struct Case
    {
        std::vector<tarnik::FittedSection> sections;
        int bars;
        const char* refusal;
    };

    const std::vector<Case> cases {
        { { { "intro", 1, 16 }, { "buildup", 17, 20 }, { "drop", 21, 64 } }, 64, "" },
        { {}, 64, "This version does not follow its template section by section." },
        { { { "intro", 1, 64 } }, 64, "This version does not follow its template section by section." },
        { { { "intro", 1, 16 }, { "drop", 17, 32 }, { "drop", 33, 64 } },
          64,
          "This version's sections do not match its template." },
        { { { "intro", 1, 0 }, { "buildup", 1, 32 }, { "drop", 33, 64 } },
          64,
          "A section of this version has no bars." },
        { { { "intro", 1, 16 }, { "buildup", 18, 32 }, { "drop", 33, 64 } },
          64,
          "The sections of this version do not follow each other." },
        { { { "intro", 1, 16 }, { "buildup", 17, 19 }, { "drop", 20, 64 } },
          64,
          "A section of this version is shorter than four bars." },
        { { { "intro", 1, 16 }, { "buildup", 17, 32 }, { "drop", 33, 60 } },
          64,
          "This version is too short for its template's sections." },
    };

    for (const auto& [sections, bars, refusal] : cases)
    {
        const auto made = checkVersionAsTemplate (base, sections, bars);
        EXPECT_EQ (made.refusal, refusal);
        EXPECT_EQ (made.record.sections.empty(), made.refusal.isNotEmpty());
    }

    const auto record = checkVersionAsTemplate (base, cases[0].sections, 64).record;
    EXPECT_EQ (record.totalBars, 64);
    EXPECT_EQ (record.sections[1].bars, 4);
    EXPECT_EQ (record.sections[1].energy, 60);
    EXPECT_TRUE (record.sections[1].measured);

    EXPECT_EQ (saveAsTemplateExplanation ("BARS 3", record, "COUNT"),
               "From BARS 3: the section lengths you see on the ruler, 3 sections, 64 bars. Energy and shape come from "
               "COUNT");
    EXPECT_EQ (joinNameAndDetail (" Techno ", " Song "), "Techno (Song)");
    EXPECT_EQ (joinNameAndDetail (" Techno ", "  "), "Techno");
}
