#pragma once

#include <functional>

/** Calls `work` once for every number from 0 to `count` - 1, from up to so many threads at a time, the caller's included.
    Returns when all is done. `work` must not throw. */
void workInParallel (int count, int threads, const std::function<void (int)>& work);
