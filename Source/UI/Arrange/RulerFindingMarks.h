#pragma once

#include "Kit/ViewRecords.h"

/** A finding as the section ruler needs it. */
struct RulerFindingDot
{
    juce::String text; ///< what was found, in one line
    int fromBar = 1;
    int toBar = 1;
    int id = 0; ///< the finding's place in the list of its owner
    int tone = 1; ///< 0 bad, 1 warn, 2 good
};

/** The coloured mark at the bottom of a section in which something was found. */
struct RulerDotMark
{
    juce::Rectangle<int> bounds;
    int tone = 1; ///< of the worst finding in the section
    int id = 0; ///< the finding that a click selects
    bool selected = false;
    juce::String text;
};

/** The finding that a section is marked with. It names bars of the section, but fewer than `visibleBars`: what is true of
    all that one sees marks no place in it. Good findings leave no mark. */
std::optional<RulerDotMark> markForSection (const RulerSection& section,
                                            const std::vector<RulerFindingDot>& dots,
                                            int selectedId,
                                            int visibleBars);
