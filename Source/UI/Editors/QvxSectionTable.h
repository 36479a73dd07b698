#pragma once

#include "Editors/TemplateSectionEdits.h"

/** The sections of the selected template in numbers. It scrolls by whole rows. */
class QvxSectionTable : public juce::Component
{
public:
    static constexpr int width = 340; ///< of its columns

    explicit QvxSectionTable (const TemplateSectionEdits& shownSections);

    void scrollToTop() { tableFirstRow = 0; }

    void paint (juce::Graphics& g) override;
    void mouseWheelMove (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel) override;

private:
    struct Columns;

    int tableVisibleRows() const;
    int lastFirstRow() const; ///< with the table scrolled to its end

    void drawRow (juce::Graphics& g, const QvxTemplateRows::Section& section, juce::Rectangle<int> row) const;

    const TemplateSectionEdits& edits;
    int tableFirstRow = 0;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSectionTable)
};
