#include "Planner/TemplateChoice.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace tarnik;

TEST (TemplateChoice, TakesTheNearestTempoAndSaysWhy)
{
    struct Case
    {
        double tempo;
        const char *key, *explanation;
    };

    for (const auto& [tempo, key, explanation] :
         { Case { 125,
                  "techno",
                  "Tempo 125 is 1 beat from Techno. Tech House is equally far away, Techno is based on 547 tracks "
                  "instead of 143." },
           { 130,
             "trance",
             "Tempo 130 is 2 beats from Trance. Mainstage is equally far away, Trance is based on 175 tracks instead "
             "of 126." },
           { 126.4, "techno", "Tempo 126.4 is 0.4000000000000057 beats from Techno." },
           { 188, "dnb", "Tempo 188 is 15 beats from Drum and Bass." },
           { 150, "", "Tempo 150 is 18 beats from the nearest template. None fits." },
           { INFINITY, "", "Tempo Infinity is Infinity beats from the nearest template. None fits." } })
    {
        const auto guess = nearestTemplateByTempo (tempo, Vocabulary::Electronic);

        EXPECT_EQ (guess.key, key);
        EXPECT_EQ (guess.found, ! guess.key.empty());
        EXPECT_EQ (guess.explanation, explanation);
    }
}
