#include "Transitions/SoundingTails.h"

#include "Gestures/TransitionGestures.h"

#include <algorithm>

std::vector<tarnik::VersionTail> soundingTails (const tarnik::ArrangementVersion& version,
                                                const tarnik::gestures::Gestures& gestures,
                                                std::uint64_t track)
{
    std::vector<tarnik::VersionTail> tails;

    for (const auto& tail : version.tails)
        if (tail.track == track && tail.bar >= 1 && tail.sourceBar >= 1
            && ! clipsCoverBar (gestures.pieces, track, tail.bar))
            tails.push_back (tail);

    return tails;
}

const tarnik::VersionTail* tailBehind (int lastBar, const std::vector<tarnik::VersionTail>& tails)
{
    const auto tail =
        std::find_if (tails.begin(), tails.end(), [=] (const auto& candidate) { return candidate.bar == lastBar + 1; });
    return tail != tails.end() ? &*tail : nullptr;
}
