#include "Basics/DetachedWork.h"

#include <gtest/gtest.h>

TEST (DetachedWork, ADriveThatKeepsSilentHoldsUpNobody)
{
    std::promise<int> drive;
    const auto ask = [answer = drive.get_future().share()] { return answer.get(); };
    EXPECT_EQ (askDrive (1, ask), std::nullopt);

    drive.set_value (7);
    EXPECT_EQ (askDrive (10000, ask), 7);
}
