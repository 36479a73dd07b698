#pragma once

#include <JuceHeader.h>

/** A column of rows drawn by one component. It knows the row under the mouse, and whether the mouse is on the cross that a
    row can have at its right. A disabled one ignores the mouse. */
class ClickableRows : public juce::Component, public juce::TooltipClient
{
public:
    juce::String getTooltip() override { return tooltipFor (hoverIndex, overCross); }

    void enablementChanged() override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;

protected:
    /** The row at a point, or -1. */
    virtual int rowAt (juce::Point<int> point) const = 0;

    /** Empty for a row without a cross. */
    virtual juce::Rectangle<int> crossArea (int row) const = 0;

    /** The row is -1 while the mouse is on none. */
    virtual juce::String tooltipFor (int row, bool onCross) const = 0;

    /** Called last of all: the answer may destroy the component. */
    virtual void rowClicked (int row, bool onCross) = 0;

    bool isCrossHovered (int row) const { return overCross && hoverIndex == row; }

    /** To be called when the rows are others, until the mouse moves again. */
    void forgetMouse() { hoverOver (-1, false); }

    /** The place of a cross in a row's area. */
    static juce::Rectangle<int> crossIn (juce::Rectangle<int> rowBounds, int rightMargin);

    int hoverIndex = -1;

private:
    void hoverOver (int row, bool isOverCross);

    bool overCross = false;
};
