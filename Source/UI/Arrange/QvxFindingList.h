#pragma once

#include "Kit/QvxButton.h"
#include "Kit/ScrollArea.h"

/** The findings as rows that scroll: what was found, in which bars, a button that plays only these bars, and one that
    takes the finding off the list or puts it back. */
class QvxFindingList : public juce::Component
{
public:
    static constexpr int rowHeight = 26;
    static constexpr int maxVisibleRows = 4;

    struct Item
    {
        juce::String text;
        juce::String bars; ///< the bars it names, as shown
        int tone = 1; ///< 0 bad, 1 warn, 2 good: see `Palette::toneColour`
        bool setAside = false; ///< hidden by the user
    };

    // Called with the index of a finding.
    std::function<void (int)> onRowChosen;
    std::function<void (int)> onPreviewRequested;
    std::function<void (int)> onHideToggled;

    QvxFindingList();
    ~QvxFindingList() override;

    /** Shows other findings; none is selected with an index outside of them. A new selection scrolls into sight. */
    void setItems (std::vector<Item> newItems, int selected);
    int getNumItems() const { return static_cast<int> (items.size()); }

    /** The height for as many rows as fit into the strip. */
    int preferredHeight() const { return juce::jmin (getNumItems(), maxVisibleRows) * rowHeight; }

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void resized() override;

private:
    class Row;

    void layoutRows();
    void scrollToSelection();

    std::vector<Item> items;
    int selectedIndex = -1;

    juce::Component content;
    ScrollArea viewport;
    std::vector<std::unique_ptr<Row>> rows;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxFindingList)
};
