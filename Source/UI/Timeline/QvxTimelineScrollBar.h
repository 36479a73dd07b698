#pragma once

#include <JuceHeader.h>

/** The bar below the track rows that shows which part of the piece is in sight, and moves it. */
class QvxTimelineScrollBar : public juce::Component
{
public:
    /** Called with the first bar that the user wants to see; it may lie outside the piece. */
    std::function<void (double)> onScroll;

    void setRange (int newTotalBars, int newVisibleBars, double newFirstBar);

    juce::Rectangle<float> thumbBounds() const;

    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;

private:
    bool showsWholePiece() const { return visibleBars >= totalBars; }

    int totalBars = 1;
    int visibleBars = 1;
    double firstBar = 1.0;

    bool dragging = false; ///< the thumb is held
    double firstBarAtPress = 1.0;
};
