#include "Shelf/VersionDelta.h"

#include <algorithm>

/** Whether a track sounds in a bar of the material. */
static bool soundsAsArrived (const tarnik::TrackMeasurements& measurements, std::size_t track, std::size_t bar)
{
    if (track >= measurements.tracks.size())
        return false;

    const auto& activity = measurements.tracks[track].barActivity;
    return bar < activity.size() && activity[bar] != 0;
}

static ChangeCode changeCode (bool soundsAsArrived, bool soundsInVersion)
{
    if (soundsAsArrived)
        return soundsInVersion ? soundsInBoth : removedByVersion;

    return soundsInVersion ? addedByVersion : silentInBoth;
}

QvxVersionDelta diffVersions (const std::vector<tarnik::AnalysisTrack>& tracks,
                              const tarnik::TrackMeasurements& measurements,
                              const tarnik::ArrangementVersion* version)
{
    QvxVersionDelta delta;

    if (version == nullptr || tracks.empty())
        return delta;

    const auto active = tarnik::activeTrackIndices (tracks);
    delta.bars = std::max (static_cast<int> (measurements.bars), version->bars);
    delta.versionEndBar = version->bars < delta.bars ? version->bars + 1 : 0;
    delta.addedPerBar.resize (static_cast<std::size_t> (delta.bars));
    delta.removedPerBar.resize (static_cast<std::size_t> (delta.bars));

    for (std::size_t row = 0; row < active.size(); ++row)
    {
        auto& codes = delta.codes.emplace_back();

        for (std::size_t bar = 0; bar < delta.addedPerBar.size(); ++bar)
        {
            const auto soundsInVersion =
                row < version->lanes.size() && version->lanes[row].gainAt (static_cast<int> (bar) + 1) > 0;
            const auto code = changeCode (soundsAsArrived (measurements, active[row], bar), soundsInVersion);

            codes.push_back (code);
            delta.addedPerBar[bar] += code == addedByVersion ? 1 : 0;
            delta.removedPerBar[bar] += code == removedByVersion ? 1 : 0;
        }
    }

    for (const auto* counts : { &delta.addedPerBar, &delta.removedPerBar })
        for (const auto count : *counts)
        {
            delta.maxCount = std::max (delta.maxCount, count);
            delta.changed = delta.changed || count > 0;
        }

    return delta;
}

void copyDeltaToRows (std::vector<TrackViewRow>& rows, const QvxVersionDelta& delta)
{
    for (std::size_t i = 0; i < std::min (rows.size(), delta.codes.size()); ++i)
        rows[i].barChanges = delta.codes[i];
}
