#include "Rows/VersionBadges.h"

#include "Gestures/DropBars.h"
#include "Gestures/SweepCurve.h"

#include <algorithm>
#include <cmath>

using BadgeLists = std::vector<std::vector<TransitionBadge>>;

static void addRolls (const tarnik::gestures::Gestures& gestures, BadgeLists& badges)
{
    std::vector<float> loudest (badges.size());

    for (const auto& piece : gestures.pieces)
        if (piece.track < badges.size())
            loudest[piece.track] = std::max (loudest[piece.track], piece.gain);

    for (const auto& piece : gestures.pieces)
        if (piece.track < badges.size())
            badges[piece.track].push_back ({ .fromBar = piece.at,
                                             .toBar = piece.at + piece.length,
                                             .roll = true,
                                             .level = loudest[piece.track] > 0 ? piece.gain / loudest[piece.track] : 1,
                                             .on = true,
                                             .dropBar = dropBarOf (piece, gestures.rollLevels) });
}

static void addSwells (const tarnik::gestures::Gestures& gestures, BadgeLists& badges)
{
    for (const auto& swell : gestures.swells)
    {
        const auto start = std::max (swell.at - swell.clipBars, 1.0);

        if (swell.track < badges.size() && swell.clipBars > 0 && std::isfinite (swell.clipBars)
            && std::isfinite (swell.at) && start < swell.at)
            badges[swell.track].push_back (
                { .fromBar = start, .toBar = swell.at, .swell = true, .on = true, .dropBar = swell.dropBar });
    }
}

//======================================================================================================================
/** The drawn course of a sweep on a track; flat while it is switched off. */
static std::vector<float> courseOf (const tarnik::gestures::FilterSweep& sweep, const tarnik::gestures::SweepLane& lane)
{
    const auto steps = std::max (64, (static_cast<int> (std::ceil (32 * sweep.length)) + 3) / 4 * 4);
    std::vector<float> course;

    for (auto step = 0; step <= steps; ++step)
        course.push_back (lane.on ? static_cast<float> (
                              filterSweepAmount (sweep, static_cast<double> (step) / steps, lane.peak, lane.depth))
                                  : 0.0f);

    return course;
}

/** Whether a track can be heard in a bar of a version. One that wasn't measured counts as heard where it plays. */
static bool isHeard (const tarnik::Lane& lane, int bar, const tarnik::TrackMeasurement* measurement)
{
    if (! (lane.gainAt (bar) > 0))
        return false;

    if (measurement == nullptr || measurement->blocksPerBar == 0 || ! (measurement->peakBlockLevel > 0))
        return true;

    const auto& peaks = measurement->blockPeaks;
    const auto start = static_cast<std::size_t> (lane.sourceBarOrOwn (bar) - 1) * measurement->blocksPerBar;
    const auto end = std::min<std::size_t> (start + measurement->blocksPerBar, peaks.size());

    for (auto block = start; block < end; ++block)
        if (peaks[block] > 0)
            return true;

    return false;
}

/** Marks a sweep wherever the track can be heard under it. */
static void addSweep (const tarnik::gestures::FilterSweep& sweep,
                      const tarnik::gestures::SweepLane& sweepLane,
                      const tarnik::Lane& lane,
                      const tarnik::TrackMeasurement* measurement,
                      std::vector<TransitionBadge>& badges)
{
    const auto end = sweep.at + sweep.length;
    const auto toBar = static_cast<int> (std::ceil (end));
    const TransitionBadge badge { .on = sweepLane.on,
                                  .dropBar = dropBarOf (sweep),
                                  .peak = sweepLane.peak,
                                  .depth = sweepLane.depth,
                                  .curve = courseOf (sweep, sweepLane),
                                  .sweepFromBar = sweep.at,
                                  .sweepToBar = end };
    auto continues = false;

    for (auto bar = std::max (static_cast<int> (std::floor (sweep.at)), 1); bar < toBar; ++bar)
    {
        const auto heard = isHeard (lane, bar, measurement);

        if (heard && ! continues)
        {
            badges.push_back (badge);
            badges.back().fromBar = std::max (sweep.at, static_cast<double> (bar));
        }

        if (heard)
            badges.back().toBar = std::min (end, bar + 1.0);

        continues = heard;
    }
}

std::vector<std::vector<TransitionBadge>> versionTransitionBadges (const Song& song,
                                                                   const tarnik::gestures::Gestures& gestures,
                                                                   const tarnik::ArrangementVersion& version)
{
    const auto active = tarnik::activeTrackIndices (song.measuredTracks());
    const auto& measured = song.analysis.measurements.tracks;
    BadgeLists badges (active.size());

    addRolls (gestures, badges);

    for (const auto& sweep : gestures.sweeps)
        for (const auto& lane : sweep.lanes)
            if (lane.track < std::min (active.size(), version.lanes.size()))
                addSweep (sweep,
                          lane,
                          version.lanes[lane.track],
                          active[lane.track] < measured.size() ? &measured[active[lane.track]] : nullptr,
                          badges[lane.track]);

    addSwells (gestures, badges);
    return badges;
}
