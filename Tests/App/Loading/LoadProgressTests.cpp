#include "Loading/LoadProgress.h"

#include <gtest/gtest.h>

using QvxAnalysisJob::Stage;

TEST (LoadProgress, TellsEachStageInWords)
{
    const auto reading = describeProgress (makeLoadProgress (Stage::Reading, 3, 12), "My song", false);
    ASSERT_TRUE (reading);
    EXPECT_EQ (reading->title, "3 of 12 files read from My song");
    EXPECT_EQ (reading->step, "3 of 12 files read");
    EXPECT_EQ (reading->detail, "My song");
    EXPECT_EQ (reading->fraction, 0.25);

    const auto analysing = describeProgress (makeLoadProgress (Stage::Analysing, 12, 12), "NUM", false);
    ASSERT_TRUE (analysing);
    EXPECT_EQ (analysing->title, "analysing NUM, 12 tracks");
    EXPECT_EQ (analysing->detail, "NUM, 12 tracks");
    EXPECT_LT (analysing->fraction, 0);

    EXPECT_EQ (describeProgress (makeLoadProgress (Stage::Analysing, 1, 1), "Mix", false)->title, "analysing Mix");

    const auto reopening = describeProgress (makeLoadProgress (Stage::Reading, 3, 12), "My song", true);
    ASSERT_TRUE (reopening);
    EXPECT_EQ (reopening->title, "My song is being reopened");
    EXPECT_EQ (reopening->step, reopening->title);
    EXPECT_EQ (reopening->fraction, 0.25);

    EXPECT_LT (describeProgress (makeLoadProgress (Stage::Reading, 0, 0), {}, false)->fraction, 0);
    EXPECT_FALSE (describeProgress (makeLoadProgress (Stage::Done, 12, 12), "My song", true));
    EXPECT_FALSE (describeProgress ({}, "My song", true));
}

TEST (LoadProgress, CutsCountsThatDoNotFit)
{
    const auto progress = makeLoadProgress (Stage::Reading, -1, 1 << 24);
    EXPECT_EQ (progress.done, 0);
    EXPECT_EQ (progress.total, 0xffffff);
}
