#pragma once

#include "Basics/JsonValues.h"
#include "Shelf/ShelfState.h"

/** What cards were built from, and their sections. */
juce::var reportCardFields (const std::vector<ShelfCard>& cards);

/** How a version used the sections that were moved by hand. */
juce::String handPlanUseName (tarnik::HandPlanUse status);
