#include "Planner/VocalSolo.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (VocalSolo, LeavesSolosToTheInstruments)
{
    PlannerMaterial material (40);
    material.addTrack ("harm", "Guitar", playsIn ({ { 12, 40 } }));
    material.addTrack ("vocal", "Lead", playsIn ({ { 1, 14 }, { 25, 40 } }));
    material.addTrack ("vocal", "Choir", playsAlways());

    auto state = material.startBuild();
    keepVocalsInSolo (material.input,
                      makeSections ({ { "solo", 8 }, { "solo", 8 }, { "verse", 16 }, { "solo", 8 } }),
                      state);

    EXPECT_EQ (outcomeOf (state),
               "12-40\n1-8 25-32\n1-8 17-32\n"
               "warn | Vocals stay in the solo from bar 1 | Without them nothing would be audible between bar 1 and 8. "
               "2 vocal tracks stay as they were.\n"
               "good | 2 vocal tracks are silent in the solo from bar 9 | Bars 9 to 16. Muted: Lead and Choir.\n"
               "good | 2 vocal tracks are silent in the solo from bar 33 | Bars 33 to 40. Muted: Lead and Choir.\n");
    ASSERT_EQ (state.reservedRanges.size(), 2u);
    EXPECT_EQ (state.reservedRanges[1].firstBar, 33);
}
