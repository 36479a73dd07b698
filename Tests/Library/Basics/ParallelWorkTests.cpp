#include "Basics/ParallelWork.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

TEST (ParallelWork, DoesEverythingOnceAndPassesOnWhatIsThrown)
{
    std::vector<std::atomic<int>> calls (1000);
    workInParallel (1000, 4, [&] (int i) { ++calls[static_cast<std::size_t> (i)]; });
    askInParallel (1000,
                   [&] (int i)
                   {
                       std::this_thread::sleep_for (std::chrono::microseconds (100)); // a slow drive
                       ++calls[static_cast<std::size_t> (i)];
                   });
    EXPECT_TRUE (std::all_of (calls.begin(), calls.end(), [] (const auto& count) { return count == 2; }));

    const auto failAtThree = [] (int i)
    {
        if (i == 3)
            throw std::runtime_error ("three");
    };
    EXPECT_THROW (workInParallel (1000, 4, failAtThree), std::runtime_error);
    EXPECT_NO_THROW (workInParallel (0, 4, failAtThree));
}
