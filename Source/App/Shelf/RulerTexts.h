#pragma once

#include "Shelf/ShelfState.h"

// What the section ruler says about moved boundaries.

/** A short text and its explanation. */
struct RulerNotice
{
    juce::String text;
    juce::String explanation;
};

/** What became of the moved boundaries; empty when there is nothing to tell.
    @param event  why they were reset, as `handPlanResetReason` says, or "version gone" when the version that they were moved
                  on didn't come back; empty for neither
    @param shown  the shown version; null for the song as it arrived */
RulerNotice rulerNoticeTexts (const juce::String& event, const tarnik::ArrangementVersion* shown);

/** Why no boundary can be moved on a card; null for the song as it arrived. */
juce::String boundaryLockReason (const ShelfCard* card);
