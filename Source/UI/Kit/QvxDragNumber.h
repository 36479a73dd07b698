#pragma once

#include "Kit/DelayedCall.h"

/** A number field. Dragging to the right or up raises the value, a double-click lets the user type it, and an Alt-click
    brings back a remembered one.

    The value is a whole number that counts the last decimal shown: with two decimals, 12000 stands for 120.00. */
class QvxDragNumber : public juce::Component, public juce::SettableTooltipClient
{
public:
    /** Called with the value when it has changed. */
    std::function<void (int)> onChange;

    explicit QvxDragNumber (const juce::String& unitText);

    /** Allowed are the steps counted from the minimum, and the maximum. */
    void setRange (int newMinimum, int newMaximum, int newStep);

    void setDecimals (int newDecimals);
    void setUnit (const juce::String& newUnit);

    /** What one step of a drag changes, without and with Shift; 0 takes the range's step. */
    void setDragSteps (int normal, int fine);

    /** Takes the nearest allowed value. */
    void setValue (int newValue, bool notify);
    int getValue() const { return value; }

    /** The value that an Alt-click brings back. */
    void setResetValue (int newResetValue);

    juce::String getText() const { return formatValue (value); }
    juce::String getHintText() const;
    int getIdealWidth() const;

    /** Opens a text editor over the field. */
    void startTextEntry();

    /** Closes the editor and takes the number in it, or leaves the value as it was. */
    void finishTextEntry (bool apply);

    void paint (juce::Graphics& g) override;
    void mouseEnter (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;

private:
    int snapped (double wanted) const;
    juce::String formatValue (int number) const;
    juce::String hintFor (int number) const;
    int valueWidth() const;
    int draggedValue (int steps) const;

    juce::String unit;
    int value = 128;
    int minimum = 8;
    int maximum = 600;
    int step = 4;
    int decimals = 0;
    std::optional<int> resetValue;

    int dragStep = 0;
    int fineDragStep = 0;
    bool dragging = false;
    int dragStartValue = 0; ///< the value where the drag began, or where Shift changed last
    int dragOffset = 0; ///< how far the mouse had moved there
    bool fineDrag = false;

    bool hovered = false;
    std::unique_ptr<juce::TextEditor> textEditor;
    DelayedCall editorRemoval;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxDragNumber)
};
