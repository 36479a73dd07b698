/*
 * Decides whether a region may be placed, before anything is written for it. The tests run in a
 * fixed order and the first that fails gives the reason; an empty reason means that the region is
 * accepted. Later tests rely on earlier ones, so their order matters.
 */
#include "Logic/LogicRegionChecks.h"

#include "Logic/LogicBlocks.h"

#include <cmath>

namespace tarnik
{

static std::string reasonAgainst (const LogicRegionRequest& region, std::int32_t projectRate)
{
    constexpr std::int64_t largest32 = 0xffffffff;
    constexpr std::int32_t largest16 = 0xffff;

    // Must come first: comparisons with NaN are false, so such a time would slip through the range
    // tests below.
    for (const auto time : { region.start, region.end, region.sourceStart, region.sourceEnd })
        if (! std::isfinite (time))
            return "audio region has a non-finite time";

    if (region.trackSlot < 1 || region.start < 0 || region.start >= region.end || region.sourceStart < 0
        || region.sourceStart >= region.sourceEnd)
        return "audio region has an invalid range";

    if (region.container != "WAV" && region.container != "AIFF" && region.container != "CAF")
        return "audio container is unsupported";

    // Also rules out a rate of 0 before the division further down.
    if (region.sampleRate <= 0 || region.channels <= 0 || region.bits <= 0 || region.length <= 0 || region.byteSize <= 0
        || region.fileName.empty())
        return "audio file information is incomplete";

    if (region.byteSize > largest32 || region.length > largest32 || region.channels > largest16
        || region.bits > largest16)
        return "audio file information exceeds Logic limits";

    if (region.sampleRate != projectRate)
        return "audio file sample rate differs from the project rate";

    // Source times are seconds: 88200 frames at 44100 allow an end of up to 2.0.
    if (region.sourceEnd > static_cast<double> (region.length) / region.sampleRate)
        return "audio region exceeds the source file";

    if (region.sampleRate != 44100 && region.sampleRate != 48000)
        return "project sample rate is unsupported";

    // The start is in quarter notes, so the limit is converted from ticks; it leaves room for
    // regionTimelineStart within 32 bits.
    if (region.start > latestRegionTick / ticksPerQuarter)
        return "audio region time is out of range";

    return {};
}

bool validateAudioRegion (const LogicRegionRequest& request, std::int32_t projectRate, std::string& reason)
{
    reason = reasonAgainst (request, projectRate);
    return reason.empty();
}

} // namespace tarnik
