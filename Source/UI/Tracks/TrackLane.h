#pragma once

#include "Tracks/LaneArea.h"

#include <cstdint>

/** How much a track plays over some bars: 0 silent, 1 fully. */
struct LaneFill
{
    int fromBar = 1;
    int toBar = 1; ///< the first bar that no longer belongs to it
    float level = 0.0f;
};

/** The picture of a track's sound. */
struct Waveform
{
    std::vector<float> points;
    int pointsPerBar = 0;
    float peak = 0.0f; ///< the point that fills the lane's height

    bool operator== (const Waveform&) const = default;
};

/** What the lane of a track shows. */
struct TrackLane
{
    int role = 0; ///< as `QuorvexLookAndFeel::Role` numbers them
    std::vector<LaneFill> fills;
    Waveform wave;
    std::vector<std::uint8_t> barChanges; ///< codes as in `TrackViewRow`; empty while nothing is compared
    juce::String note; ///< stands in a lane that has nothing else to show
};

/** The colour of a track of this role where it plays this much. */
juce::Colour roleLaneColour (int role, float level);

void paintTrackLane (juce::Graphics& g, const TrackLane& lane, const LaneArea& area);
