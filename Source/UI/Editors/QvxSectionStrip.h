#pragma once

#include "Editors/TemplateSectionEdits.h"
#include "Kit/DelayedCall.h"

/** A template's sections as blocks along its length, each filled up to its energy. Those of an own template are reshaped
    here: a boundary is dragged, a double-click splits a block or takes a boundary away, and a click on a block offers other
    words for it. */
class QvxSectionStrip : public juce::Component, public juce::SettableTooltipClient
{
public:
    explicit QvxSectionStrip (TemplateSectionEdits& shownSections);

    /** To be called when the sections look different. */
    void sectionsChanged();

    juce::Rectangle<int> blockBounds (int index) const;

    /** The words that a block can have, its present one ticked. */
    juce::PopupMenu makeWordMenu (int index) const;

    /** Takes what that menu returned for a block that had the given word when it opened. */
    void sectionWordChosen (int index, const juce::String& wordBefore, int result);

    void paint (juce::Graphics& g) override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;

private:
    struct Rows
    {
        juce::Rectangle<int> blockArea, labelArea, rulerArea;
    };
    Rows layoutRows() const;

    int xForBar (int bar) const;
    int barForX (int x) const;
    int boundaryAt (int x) const; ///< -1 for none
    int blockAt (int x) const;

    void setHoveredBoundary (int boundary);
    void showSectionWordMenu (int index, juce::Point<int> place);

    void drawBlock (juce::Graphics& g, int index) const;
    void drawBoundary (juce::Graphics& g, int index) const;
    void drawBarRuler (juce::Graphics& g, juce::Rectangle<int> row) const;

    TemplateSectionEdits& edits;
    int hoveredBoundary = -1;
    DelayedCall wordMenu; ///< waits for the second click of a double-click

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSectionStrip)
};
