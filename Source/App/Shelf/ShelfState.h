#pragma once

#include "Kit/ViewRecords.h"
#include "Planner/ArrangementVersion.h"
#include "Session/CardRecipe.h"

#include <JuceHeader.h>

/** A hand edit of one transition of one track. Drop, track and kind together name it. */
struct GestureOverride
{
    int drop = 0; ///< first bar of the drop that the transition leads into
    juce::String track; ///< as `activeTrackKey` names it
    juce::String kind; ///< "filter", "roll" or "swell"
    bool on = false; ///< it stays
    double peak = 0.25; ///< of a filter sweep: where it is deepest, 0.1 to 0.85
    double depth = 1; ///< of a filter sweep: how far it goes, 0 to 1
};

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
