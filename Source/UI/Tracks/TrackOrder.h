#pragma once

#include "Kit/ViewRecords.h"
#include "Timeline/QvxTrackSort.h"

/** Which track stands in which row. Tracks are told by their place in the list that the window delivers; a re-sort changes
    the rows alone. */
class TrackOrder
{
public:
    QvxTrackSort::Mode getMode() const { return sortMode; }

    /** Returns false for the user's own order while there is none. */
    bool setMode (QvxTrackSort::Mode newMode);

    /** Puts the tracks into rows. */
    void recomputeTrackOrder (const std::vector<TrackViewRow>& tracks);

    /** Takes over the order that the user has made by dragging a row; returns false for a row that doesn't exist. */
    bool moveRow (int from, int to, const std::vector<TrackViewRow>& tracks);

    /** The names of the tracks as the user last dragged them; empty before. */
    const std::vector<juce::String>& getCustomOrder() const { return customOrderNames; }
    void setCustomOrder (std::vector<juce::String> names) { customOrderNames = std::move (names); }

    /** Forgets the user's own order, as for another piece. */
    void reset();

    int getNumRows() const { return static_cast<int> (rows.size()); }

    // -1 for a row or a track that doesn't exist.
    int trackAtRow (int row) const;
    int rowOfTrack (int track) const;

    /** A list with a value for each track as one with a value for each row. */
    template <typename Value>
    std::vector<Value> inRowOrder (const std::vector<Value>& values) const
    {
        std::vector<Value> ordered;
        for (auto track : rows)
            ordered.push_back (track < static_cast<int> (values.size()) ? values[static_cast<size_t> (track)]
                                                                        : Value());
        return ordered;
    }

private:
    QvxTrackSort::Mode sortMode = QvxTrackSort::byName;
    std::vector<juce::String> customOrderNames; ///< as the user last dragged the rows
    std::vector<int> rows; ///< the track in each row
};

/** The tracks by name or by role; equal ones keep their order. */
std::vector<int> sortedTracks (QvxTrackSort::Mode mode, const std::vector<TrackViewRow>& tracks);

/** The tracks in the order of their names in a list; tracks that it doesn't name follow. */
std::vector<int> trackOrderFromNames (const std::vector<juce::String>& names, const std::vector<TrackViewRow>& tracks);
