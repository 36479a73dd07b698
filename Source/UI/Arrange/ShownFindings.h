#pragma once

#include "Arrange/QvxFindingList.h"
#include "Timeline/RulerFindingMarks.h"

/** The findings of the shown version, which of them is selected, and which the user has hidden. A finding is told by its
    place in the list; an index without one is never hidden and selects nothing. */
class ShownFindings
{
public:
    /** Shows every finding of a new list. The selection keeps its index, even when that lies outside now. */
    void setFindings (std::vector<FindingRow> newFindings);
    const std::vector<FindingRow>& getFindings() const { return findings; }
    const FindingRow* getFinding (int index) const;

    void select (int index) { selectedFinding = index; }

    /** -1 while there is no selected finding. */
    int getSelected() const { return getFinding (selectedFinding) != nullptr ? selectedFinding : -1; }

    bool isFindingHidden (int index) const;
    void setFindingHidden (int index, bool shouldBeHidden);

    /** The next finding in the order of their bars, after the last one the first again; hidden ones are passed over. -1 when
        all are hidden. */
    int nextVisible() const;

    /** The first bar's finding that is bad, hidden or not; -1 for none. */
    int firstNeedingAttention() const;
    int countNeedingAttention() const;

    // For the views. A finding about the whole piece marks no place in it.
    std::vector<RulerFindingDot> findingDots() const;
    std::vector<QvxFindingList::Item> listItems (int totalBars) const;
    juce::Range<int> selectedBars (int totalBars) const;

private:
    std::vector<int> findingsByStartBar() const;

    std::vector<FindingRow> findings;
    std::vector<bool> hiddenFindings;
    int selectedFinding = -1;
};
