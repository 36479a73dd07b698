#include "Basics/SharedWork.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>
#include <vector>

void shareWork (std::size_t count, const std::function<void (std::size_t)>& work)
{
    std::atomic<std::size_t> next = 0;
    const auto takeTurns = [&]
    {
        for (auto i = next++; i < count; i = next++)
            work (i);
    };

    const auto cores = std::max<std::size_t> (std::thread::hardware_concurrency(), 1);
    std::vector<std::future<void>> helpers;

    for (std::size_t i = 1; i < std::min (count, cores); ++i)
        helpers.push_back (std::async (std::launch::async, takeTurns));

    takeTurns();

    for (auto& helper : helpers)
        helper.get();
}
