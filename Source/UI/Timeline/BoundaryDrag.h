#pragma once

#include "Kit/ViewRecords.h"

/** A boundary between two sections that is held with the mouse, and where it has been moved to. */
struct BoundaryDrag
{
    /** Takes hold of the start of a section that has another one before it. */
    BoundaryDrag (const std::vector<RulerSection>& sections, int heldSection, int shownPlan);

    int dragPlan; ///< number of the plan that was shown at the press
    int dragIndex; ///< place of the section that starts at the boundary
    int previousStart; ///< first bar of the section before it
    int sectionEnd; ///< end of the section itself
    int startAtPress;
    int currentStart;

    /** Moves the boundary to the nearest bar, or to the nearest start of a phrase: bars 1, 5, 9. Both sections keep four bars.
        Returns whether it moved. */
    bool moveTo (double bar, bool snapToPhrases);

    /** The lengths of the two sections, such as "8 | 16". */
    juce::String getDragLabel() const;
};
