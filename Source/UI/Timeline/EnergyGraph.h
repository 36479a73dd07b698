#pragma once

#include "Kit/QvxVisibleRange.h"

/** The picture in the measurement strip. The strip fills in what it shows and repaints it. Its drawing is kept, so that
    the playhead above it moves cheaply, and it lets the mouse through. */
class EnergyGraph : public juce::Component
{
public:
    enum class Mode
    {
        energy, ///< loudness against the template
        texture, ///< how many roles play
        roles ///< which roles play
    };

    EnergyGraph();

    Mode mode = Mode::energy;
    QvxVisibleRange visibleRange;

    // Lists with a value for each bar; the last value goes on to the right.
    std::vector<float> versionCurve; ///< loudness of the shown version, 0 to 1
    std::vector<float> templateCurve; ///< energy that the template asks for, 0 to 1
    std::vector<std::uint8_t> roleBits; ///< one bit for each role that plays, in the order of the roles

    juce::Range<int> highlight; ///< the bars of the selected finding
    bool hasChangedBars = false; ///< the tracks show hatched bars, which the legend explains

    void paint (juce::Graphics& g) override;

private:
    void drawEnergy (juce::Graphics& g) const;
    void drawTexture (juce::Graphics& g) const;
    void drawRoles (juce::Graphics& g) const;
    void drawLegend (juce::Graphics& g) const;

    juce::Path curvePath (const std::vector<float>& values) const;
    float yOf (float value) const;

    juce::Range<int> shownBars() const;
    juce::Rectangle<int> columnOf (int bar) const;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (EnergyGraph)
};
