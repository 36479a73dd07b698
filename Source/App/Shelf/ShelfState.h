#pragma once

#include "Kit/ViewRecords.h"
#include "Planner/ArrangementVersion.h"
#include "Session/CardRecipe.h"
#include "Shelf/GestureOverrides.h"

#include <JuceHeader.h>

/** One version on the shelf. */
struct ShelfCard
{
    juce::String title; ///< "Version " and a number that no other card of the shelf ever gets
    juce::String recipeText; ///< what it was built from, in words
    juce::String templateLabel;
    CardRecipe recipe; ///< what it was built from
    bool rolled = false; ///< by one of the dice
    bool wild = false; ///< by the wild one
    tarnik::ArrangementVersion version;
    TemplatePlan templateRows; ///< its sections
    std::vector<float> energyCurve; ///< 0 to 1 for each bar
    std::vector<GestureOverride> gestureOverrides; ///< what the user changed in its transitions
};

/** Sections whose boundaries the user moved, and what they were drawn for: they count only while that is the same. */
struct HandPlan
{
    std::vector<int> lengths; ///< bars of each section; empty when none were moved
    juce::String templateKey;
    std::vector<int> templateSections; ///< the template's own lengths at that time
    int targetBars = 0;
    int vocabulary = 0;
    juce::String customGenre;

    bool isEmpty() const { return lengths.empty(); }
};

/** The shelf: place 0 is the song as it arrived, place k the k-th card. */
struct ShelfState
{
    std::vector<ShelfCard> cards;
    int shownIndex = 0;
    int nextVersionNumber = 1;
    HandPlan handPlan;

    /** The shown card; null for the song as it arrived. */
    ShelfCard* shownCard() { return isCard (shownIndex) ? &cards[(size_t) shownIndex - 1] : nullptr; }
    const ShelfCard* shownCard() const { return isCard (shownIndex) ? &cards[(size_t) shownIndex - 1] : nullptr; }

    bool isCard (int place) const { return place >= 1 && place <= (int) cards.size(); }
};
