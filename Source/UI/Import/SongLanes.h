#pragma once

#include "Import/SongSections.h"
#include "Kit/QvxVisibleRange.h"

/** How loud the three bands are that sections are found in, each 0 to 1. */
struct BandPoint
{
    float low = 0.0f;
    float mid = 0.0f;
    float high = 0.0f;
};

/** The picture of a finished mix over its bars. */
struct SongLanes
{
    std::vector<BandPoint> bandEnergies; ///< spread evenly over the song
    std::vector<float> barLevels; ///< for each bar, 0 to 1; drawn when there are no band energies

    /** Draws what the visible bars hold, or that nothing is loaded. */
    void paint (juce::Graphics& g,
                juce::Rectangle<int> area,
                const QvxVisibleRange& range,
                const SongSections& sections) const;

    /** Draws what the colours of the bands mean. */
    void paintLegend (juce::Graphics& g, juce::Rectangle<int> area) const;

private:
    void paintBands (juce::Graphics& g, juce::Rectangle<int> area, const QvxVisibleRange& range, int songBars) const;
    void paintLevels (juce::Graphics& g,
                      juce::Rectangle<int> area,
                      const QvxVisibleRange& range,
                      const SongSections& sections) const;
};

/** The mixed colour of the three bands; the loudest counts by far the most. */
juce::Colour bandColour (const BandPoint& energy);
