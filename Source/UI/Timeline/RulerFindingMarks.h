#pragma once

#include "Timeline/SectionTimeline.h"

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

/** The marks of all sections in sight. Each takes the colour of the worst finding that names bars of its section, but fewer
    than are in sight: what is true of everything marks no place. Good findings leave no mark. */
std::vector<RulerDotMark>
    makeFindingMarks (const SectionTimeline& timeline, const std::vector<RulerFindingDot>& dots, int selectedId);

void drawFindingMark (juce::Graphics& g, const RulerDotMark& mark);
