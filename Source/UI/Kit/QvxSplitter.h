#pragma once

#include <JuceHeader.h>

/** An invisible strip that changes the width of a column beside it. A double-click brings back the column's best width. */
class QvxSplitter : public juce::Component
{
public:
    /** The column's width, kept up to date by the owner. */
    int currentSize = 0;

    /** Set for a column at the right of the strip: a drag to the left widens it. */
    bool inverted = false;

    /** Called with the new width on every step of a drag. */
    std::function<void (int)> onDrag;

    /** Called with the width at the end of a drag and after a double-click. */
    std::function<void (int)> onDragEnd;

    /** Gives the width that a double-click brings back. */
    std::function<int (const juce::MouseEvent&)> onDoubleClick;

    /** Limits every width before it is reported. */
    std::function<int (int)> clampSize;

    /** The component that scrolls when the mouse wheel turns over the strip. Without one, `onWheel` is called. */
    SafePointer<juce::Component> wheelTarget;
    std::function<void (const juce::MouseEvent&, const juce::MouseWheelDetails&)> onWheel;

    QvxSplitter();

    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;
    void mouseWheelMove (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel) override;

private:
    int clamped (int size) const { return clampSize != nullptr ? clampSize (size) : size; }

    int dragStartX = 0; ///< on the screen: the strip itself moves along with the column
    int dragStartSize = 0;
    int dragSize = 0;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSplitter)
};
