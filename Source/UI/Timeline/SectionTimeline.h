#pragma once

#include "Kit/QvxVisibleRange.h"
#include "Kit/ViewRecords.h"

/** The sections of a piece, laid out over a window of bars in a part of the section ruler. */
struct SectionTimeline
{
    static constexpr int sectionBandHeight = 26; ///< at the top; the numbers of the bars follow below

    QvxVisibleRange visibleRange;
    std::vector<RulerSection> sections;
    juce::Rectangle<int> area;

    int xOfBar (double bar) const;
    double barAt (int x) const;

    /** Empty for a section that is out of sight or too narrow to be seen. */
    juce::Rectangle<int> blockOf (const RulerSection& section) const;

    /** Index of the section that a bar lies in, or -1. */
    int sectionAt (double bar) const;

    /** The boundary that can be grabbed at a point, as the index of the section behind it, or -1. Sections must meet there
        and be wide enough to aim between them. */
    int boundaryAt (juce::Point<int> point) const;

    int startOfSection (int index) const { return sections[static_cast<size_t> (index)].startBar; }

    /** Lets a section start at another bar, and the one before it end there. */
    void moveBoundary (int index, int bar);
};
