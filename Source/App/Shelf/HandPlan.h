#pragma once

#include "Planner/ArrangementVersion.h"
#include "Planner/TemplateRecord.h"
#include "Song/Choices.h"

// Sections whose boundaries the user moved on the ruler.

/** What sections are drawn for. */
struct HandPlanContext
{
    juce::String templateKey;
    std::vector<int> templateSections; ///< bars of each section of the template
    int targetBars = 0;
    GenreInForce genre;
};

HandPlanContext handPlanContextFor (const juce::String& templateKey,
                                    const tarnik::TemplateRecord& templateRecord,
                                    const Choices& choices);

/** The sections that the user drew. They count only while their context stays the same. */
struct HandPlan
{
    std::vector<int> lengths; ///< bars of each section; empty when none were moved
    HandPlanContext context;

    bool isEmpty() const { return lengths.empty(); }
};

/** What changed since the sections were drawn: "template", "genre", "target length" or "template sections". Empty when they
    still count, or when there are none. */
juce::String handPlanResetReason (const HandPlan& plan, const HandPlanContext& now);

/** The lengths of sections for the log. */
juce::String sectionLengthsText (const std::vector<int>& lengths);

/** The lengths that a version is to be built with; empty for those of its template. */
std::vector<int> handPlanForTemplate (const HandPlan& plan, const HandPlanContext& now);

/** Starts of the sections that lie elsewhere than the template has them. */
std::vector<int> movedBoundaryStarts (const tarnik::ArrangementVersion& version,
                                      const tarnik::TemplateRecord& templateRecord);

/** What comes of a moved boundary. */
struct BoundaryMove
{
    std::vector<int> lengths; ///< bars of each section
    juce::String refusal; ///< for the log: why it can't be moved there; then there are no lengths
};

/** Moves the start of a section, counted from 0, at the cost of its neighbour. */
BoundaryMove moveBoundary (const std::vector<tarnik::FittedSection>& sections, int boundary, int startBar);

/** As sessions store them. */
juce::var handPlanToJson (const HandPlan& plan);
HandPlan readHandPlan (const juce::var& json);

/** Lengths of sections as sessions store them. */
juce::var numbersToJson (const std::vector<int>& numbers);
std::vector<int> readNumbers (const juce::var& json);
