#pragma once

#include "Kit/ViewRecords.h"

/** A small label in the head of a track row. There is one for each kind of transition effect that the track has; it shows
    whether any effect of that kind is on. */
struct EffectPill
{
    juce::String key; ///< "roll", "swell" or "filter"
    juce::String label;
    bool on = false;
    juce::Rectangle<int> bounds;
};

/** The pills of a track, in a row that ends at `right`. */
std::vector<EffectPill> layoutEffectPills (const std::vector<TransitionBadge>& badges, int right);

/** The labels of the pills that a track gets. */
juce::StringArray effectPillLabels (const std::vector<TransitionBadge>& badges);

/** The room that pills with these labels take in the head, with the gap between them and the track's name. */
int pillsWidthFor (const juce::StringArray& labels);

void paintEffectPills (juce::Graphics& g, const std::vector<EffectPill>& pills);
