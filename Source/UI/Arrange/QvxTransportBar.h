#pragma once

#include "Arrange/QvxHotArea.h"
#include "Kit/QvxButton.h"
#include "Kit/QvxIconButton.h"
#include "Kit/QvxSlider.h"

/** The strip at the top of the arrangement screen: playback, the place of the playhead, zoom, metronome, preview level and
    export. It shows what it is given and reports every press. */
class QvxTransportBar : public juce::Component
{
public:
    std::function<void()> onShowWholeSong;
    std::function<void()> onToStartPressed;

    /** Called when the button already shows the new state; see `isPlaying`. */
    std::function<void()> onPlayPressed;
    std::function<void()> onZoomIn, onZoomOut;
    std::function<void()> onSoloCleared;
    std::function<void()> onExportPressed;
    std::function<void (double)> onLevelChanged; ///< in dB

    /** Called with the state that the user wants; the button follows through `setMetronomeOn`. */
    std::function<void (bool)> onMetronomeToggled;

    QvxTransportBar();

    void setPlaying (bool shouldPlay);
    bool isPlaying() const { return playing; }

    /** The place of the playhead: clock, bar with beat, and the section there. */
    void setReadout (const juce::String& time, const juce::String& barBeat, const juce::String& section);

    /** While a new mix is being built the readout says so in place of the bar. */
    void setMixUpdating (bool isUpdating);

    /** Without a device to play on it says that, for as long as it seems to play. */
    void setAudioMissing (bool isMissing);

    /** The bars in sight, as the zoom label names them. */
    void setRangeText (const juce::String& newText);

    /** What plays alone; empty while nothing does. */
    void setSoloName (const juce::String& name);
    void setMetronomeOn (bool isOn);

    /** Sets the preview level in dB without a callback. */
    void setLevel (double decibels) { levelSlider.setValue (decibels, juce::dontSendNotification); }
    double getLevel() const { return levelSlider.getValue(); }

    /** Where the export menu opens. */
    juce::Component& getExportButton() { return exportButton; }

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    void connectControls();
    void layoutRightButtons();
    juce::String readoutText() const;

    QvxIconButton toStartButton, playButton, zoomOutButton, zoomInButton, metronomeButton;
    QvxSlider levelSlider { QvxSlider::Thumb::round };
    QvxButton soloButton, exportButton;
    QvxHotArea zoomLabel { "zoomLabelHotArea" };

    bool playing = false;
    bool metronomeOn = false;
    bool mixUpdating = false;
    bool audioMissing = false;
    juce::String timeText { "0:00.0" };
    juce::String barBeatText { "1.1" };
    juce::String sectionText;
    juce::String rangeText { "all 128 bars" };
    juce::String soloName;
    juce::Rectangle<int> timeArea, barTextArea, speakerIconArea, levelTextArea;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTransportBar)
};
