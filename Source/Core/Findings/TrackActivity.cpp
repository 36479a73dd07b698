#include "Findings/TrackActivity.h"

#include "Numbers/NumberRules.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace tarnik
{

double roleWeight (const std::string& role)
{
    if (role == "kick" || role == "bass")
        return 1.5;

    if (role == "drums" || role == "perc" || role == "vocal" || role == "harm")
        return 1;

    return role == "fx" ? 0.6 : std::numeric_limits<double>::quiet_NaN();
}

std::vector<double> trackWeightsForChecks (std::span<const AssessedTrack> tracks, std::uint64_t barCount)
{
    std::vector<double> weights;

    for (const auto& track : tracks)
    {
        const auto sameRole =
            std::count_if (tracks.begin(),
                           tracks.end(),
                           [&track] (const AssessedTrack& other) { return other.role == track.role; });
        const auto base = track.returnPath ? 0.2 : roleWeight (track.role) / (double) sameRole;
        const auto rarity = jsMax (0.5, jsMin (1, 1 - (double) track.activeBars * 0.5 / (double) barCount));
        weights.push_back (base * rarity);
    }

    return weights;
}

/** The level of a track in a bar; NaN outside its list. */
static double levelInBar (const AssessedTrack& track, std::int64_t bar)
{
    return bar >= 1 && bar <= (std::int64_t) track.barLevels.size() ? orZero (track.barLevels[(std::size_t) bar - 1])
                                                                    : std::numeric_limits<double>::quiet_NaN();
}

bool playsWithin (const AssessedTrack& track, int startBar, std::uint64_t bars)
{
    for (std::uint64_t i = 0; i < bars; ++i)
        if (levelInBar (track, startBar + (std::int64_t) i) > 0)
            return true;

    return false;
}

SectionRows sectionRows (std::span<const AssessedTrack> tracks, int startBar, std::uint64_t bars)
{
    SectionRows rows (bars);

    for (std::size_t i = 0; i < rows.size(); ++i)
        for (const auto& track : tracks)
            rows[i].push_back (levelInBar (track, startBar + (std::int64_t) i));

    return rows;
}

ActivitySimilarity activitySimilarity (const SectionRows& a, const SectionRows& b, std::span<const double> weights)
{
    double shared = 0, difference = 0, either = 0;

    for (std::size_t i = 0; i < a.size(); ++i)
    {
        for (std::size_t track = 0; track < weights.size(); ++track)
        {
            const auto levelA = a[i][track], levelB = b[i][track];
            shared += jsMin (levelA, levelB) * weights[track];
            difference += std::abs (levelA - levelB) * weights[track];
            either += jsMax (levelA, levelB) * weights[track];
        }
    }

    if (either == 0)
        return {};

    const auto allWeights = std::accumulate (weights.begin(), weights.end(), 0.0);
    const auto overlap = shared / either;
    const auto closeness = 1 - difference / ((double) a.size() * allWeights);
    return { true, 0.3 * closeness + 0.7 * overlap, overlap, closeness, a.size() };
}

} // namespace tarnik
