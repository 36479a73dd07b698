#include "Planner/LoopClassification.h"

#include "Planner/TrackMaterial.h"

#include <algorithm>
#include <functional>
#include <numeric>

namespace tarnik
{

static bool isCarrierRole (const std::string& role) { return role == "vocal" || role == "harm"; }

static LoopClass classOf (const PlanTrack& track)
{
    if (isShortPassageTrack (track.meanRunBars))
        return LoopClass::accent;

    return isCarrierRole (track.role) ? LoopClass::carrier : LoopClass::addition;
}

/** Whether two tracks play in exactly the same bars. */
static bool playTogether (const PlanTrack& a, const PlanTrack& b)
{
    const auto isSame = [] (std::uint8_t x, std::uint8_t y) { return (x == 0) == (y == 0); };
    return std::equal (a.barActivity.begin(), a.barActivity.end(), b.barActivity.begin(), b.barActivity.end(), isSame);
}

/** Binds a loop to the others that play in the same bars. A loop that never pauses would go with everything. */
static void bindLoop (LoopRecord& loop, const std::vector<PlanTrack>& tracks)
{
    const auto& activity = tracks[loop.position].barActivity;

    if (std::find (activity.begin(), activity.end(), 0) == activity.end())
        return;

    loop.binding = LoopBinding::independent;

    for (std::size_t other = 0; other < tracks.size() && loop.binding != LoopBinding::bound; ++other)
        if (other != loop.position && playTogether (tracks[loop.position], tracks[other]))
        {
            loop.binding = LoopBinding::bound;
            loop.boundTo = std::min<std::uint64_t> (other, loop.position);
        }
}

std::uint64_t patternPeriod (std::span<const std::uint8_t> pattern)
{
    const auto repeatsAfter = [&] (std::size_t bars)
    { return std::equal (pattern.begin() + static_cast<std::ptrdiff_t> (bars), pattern.end(), pattern.begin()); };

    // A steady level would repeat at once, but says nothing about a shorter phrase.
    if (! pattern.empty() && repeatsAfter (1))
        return pattern.size();

    for (std::size_t bars = 2; bars < pattern.size(); ++bars)
        if (pattern.size() % bars == 0 && repeatsAfter (bars))
            return bars;

    return pattern.size();
}

LoopClassification classifyLoops (const PlannerInput& input)
{
    const auto& tracks = input.tracks;
    const auto isMeasured = [&] (const PlanTrack& track) { return track.barActivity.size() == input.sourceBars; };
    LoopClassification result;
    result.phraseKnown =
        ! tracks.empty() && input.sourceBars > 0 && std::all_of (tracks.begin(), tracks.end(), isMeasured);
    std::uint64_t phrase = 1;

    for (std::size_t position = 0; position < tracks.size(); ++position)
    {
        auto& loop = result.loops.emplace_back();
        loop.position = position;

        if (! result.phraseKnown)
            continue;

        const auto& activity = tracks[position].barActivity;
        const auto period = patternPeriod (activity);
        loop.measured = 1;
        loop.loopClass = classOf (tracks[position]);
        loop.period = static_cast<int> (period);
        loop.patterned = std::adjacent_find (activity.begin(), activity.end(), std::not_equal_to<>()) != activity.end();
        bindLoop (loop, tracks);
        result.boundCount += loop.binding == LoopBinding::bound ? 1 : 0;

        // A phrase as long as the material can't get any longer.
        if (phrase < input.sourceBars)
            phrase = std::lcm (phrase, period);
    }

    if (result.phraseKnown)
        result.phraseBars = static_cast<int> (std::min (phrase, input.sourceBars));

    return result;
}

} // namespace tarnik
