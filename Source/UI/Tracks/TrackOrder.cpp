#include "Tracks/TrackOrder.h"

#include <algorithm>
#include <numeric>

std::vector<int> sortedTracks (QvxTrackSort::Mode mode, const std::vector<TrackViewRow>& tracks)
{
    std::vector<int> order (tracks.size());
    std::iota (order.begin(), order.end(), 0);

    std::stable_sort (order.begin(),
                      order.end(),
                      [&] (int left, int right)
                      {
                          const auto& a = tracks[static_cast<size_t> (left)];
                          const auto& b = tracks[static_cast<size_t> (right)];
                          return mode == QvxTrackSort::byRole ? a.role < b.role : a.name.compareNatural (b.name) < 0;
                      });
    return order;
}

std::vector<int> trackOrderFromNames (const std::vector<juce::String>& names, const std::vector<TrackViewRow>& tracks)
{
    std::vector<int> order;
    std::vector<bool> taken (tracks.size());
    const auto take = [&] (size_t track)
    {
        taken[track] = true;
        order.push_back (static_cast<int> (track));
    };

    for (const auto& name : names)
        for (size_t track = 0; track < tracks.size(); ++track)
            if (! taken[track] && tracks[track].name == name)
            {
                take (track);
                break;
            }

    for (size_t track = 0; track < tracks.size(); ++track)
        if (! taken[track])
            take (track);
    return order;
}

//==============================================================================
bool TrackOrder::setMode (QvxTrackSort::Mode newMode)
{
    if (newMode == QvxTrackSort::custom && customOrderNames.empty())
        return false;

    sortMode = newMode;
    return true;
}

void TrackOrder::recomputeTrackOrder (const std::vector<TrackViewRow>& tracks)
{
    rows = sortMode == QvxTrackSort::custom ? trackOrderFromNames (customOrderNames, tracks)
                                            : sortedTracks (sortMode, tracks);
}

bool TrackOrder::moveRow (int from, int to, const std::vector<TrackViewRow>& tracks)
{
    const juce::Range<int> existing (0, getNumRows());
    if (! existing.contains (from) || ! existing.contains (to))
        return false;

    const auto moved = trackAtRow (from);
    rows.erase (rows.begin() + from);
    rows.insert (rows.begin() + to, moved);

    customOrderNames.clear();
    for (auto track : rows)
        customOrderNames.push_back (tracks[static_cast<size_t> (track)].name);
    sortMode = QvxTrackSort::custom;
    return true;
}

void TrackOrder::reset()
{
    customOrderNames.clear();
    if (sortMode == QvxTrackSort::custom)
        sortMode = QvxTrackSort::byName;
}

//==============================================================================
int TrackOrder::trackAtRow (int row) const
{
    return juce::isPositiveAndBelow (row, getNumRows()) ? rows[static_cast<size_t> (row)] : -1;
}

int TrackOrder::rowOfTrack (int track) const
{
    const auto found = std::find (rows.begin(), rows.end(), track);
    return found != rows.end() ? static_cast<int> (found - rows.begin()) : -1;
}
