#pragma once

#include <atomic>
#include <memory>

/** Raised by whoever no longer wants the result of a job, and polled by the job. Every job gets a flag of its own; a job
    without one can't be cancelled. */
using CancelFlag = std::shared_ptr<const std::atomic<bool>>;

inline bool isRaised (const CancelFlag& flag) { return flag != nullptr && *flag; }
