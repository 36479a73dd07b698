#pragma once

#include <cstddef>
#include <functional>

/** Calls `work` with every number below `count`, several at a time on the processor's cores, and returns when all calls
    have ended. Throws what a call has thrown.
*/
void shareWork (std::size_t count, const std::function<void (std::size_t)>& work);
