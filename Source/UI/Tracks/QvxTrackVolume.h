#pragma once

#include <JuceHeader.h>

/** The volume of a track. While the music plays its bar shows how loud the track is; the thumb always shows the volume. */
class QvxTrackVolume : public juce::Component, private juce::Timer
{
public:
    /** Called with the volume, 0 to 1, whenever the user changes it. */
    std::function<void (float)> onChange;

    /** Called with the volume when the user has let go of it. */
    std::function<void (float)> onCommit;

    QvxTrackVolume();

    void setValue (float newValue, bool notify);
    float getValue() const { return value; }

    /** What is heard at the moment; the meter falls back by itself between two calls. Inactive, it goes dark at once. */
    void setLevel (float amplitude, bool active);

    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;

private:
    void timerCallback() override;
    void commit();

    /** Of the meter, each 0 to 1. */
    struct Meter
    {
        float level = 0.0f;
        float peak = 0.0f;
        bool active = false;
    };
    void show (Meter newMeter);

    float value = 1.0f;
    Meter meter;
    int holdTicks = 0; ///< how long the peak stays before it falls
    bool changedSincePress = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTrackVolume)
};
