#include "Gestures/SweepCurve.h"

#include <gtest/gtest.h>

using namespace tarnik::gestures;

TEST (SweepCurve, ClosesUpToThePeakAndIsOpenAtTheDrop)
{
    const FilterSweep lowPass { 1, 8, 1, 100, 0.1, {} };
    const FilterSweep highPass { 1, 8, 0, 700, 0.9, {} };

    struct Case
    {
        double progress, peak, depth, lowPassHz, highPassHz, amount;
    };

    for (const auto& [progress, peak, depth, lowPassHz, highPassHz, amount] :
         { Case { 0, 0.5, 1, 9000, 25, 0 },
           Case { 0.25, 0.5, 1, 948.683, 118.322, 0.5 },
           Case { 0.5, 0.5, 1, 100, 700, 1 },
           Case { 0.75, 0.5, 1, 175.501, 448.838, 0.875 },
           Case { 1, 0.5, 1, 9000, 25, 0 },
           Case { 0.85, 0.95, 0.5, 948.683, 118.322, 0.5 } })
    {
        SCOPED_TRACE (progress);
        EXPECT_NEAR (filterSweepCutoff (lowPass, progress, 20000, peak, depth), lowPassHz, 0.01);
        EXPECT_NEAR (filterSweepCutoff (highPass, progress, 20000, peak, depth), highPassHz, 0.01);
        EXPECT_NEAR (filterSweepAmount (lowPass, progress, peak, depth), amount, 1e-9);
        EXPECT_NEAR (filterSweepAmount (highPass, progress, peak, depth), amount, 1e-9);
    }
}
