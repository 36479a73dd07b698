#pragma once

#include "Analysis/TrackMeasurements.h"
#include "Kit/ViewRecords.h"
#include "Planner/ArrangementVersion.h"

#include <cstdint>
#include <vector>

/** What a version changes in one bar of one track. */
enum ChangeCode : std::uint8_t
{
    silentInBoth = 0,
    soundsInBoth = 1,
    removedByVersion = 2,
    addedByVersion = 3
};

/** Where a version differs from the tracks as they arrived. Lists per bar begin with bar 1. */
struct QvxVersionDelta
{
    std::vector<std::vector<std::uint8_t>> codes; ///< a ChangeCode for each bar of each active track
    std::vector<int> addedPerBar; ///< tracks that only the version plays
    std::vector<int> removedPerBar; ///< tracks that the version leaves out
    int maxCount = 1; ///< largest of these counts, at least 1
    int versionEndBar = 0; ///< first bar after the end of a version that is shorter than the material; else 0
    int bars = 0; ///< length of the longer of the two
    bool changed = false; ///< there is any difference
};

/** Compares a version with its material; without a version there is no difference. */
QvxVersionDelta diffVersions (const std::vector<tarnik::AnalysisTrack>& tracks,
                              const tarnik::TrackMeasurements& measurements,
                              const tarnik::ArrangementVersion* version);

/** Hands the changes to the rows of the tracks, which come in the same order. */
void copyDeltaToRows (std::vector<TrackViewRow>& rows, const QvxVersionDelta& delta);
