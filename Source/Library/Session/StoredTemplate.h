#pragma once

#include "Planner/TemplateRecord.h"

#include <JuceHeader.h>

// The templates of a song's versions, as its session keeps them.

juce::var templateToJson (const tarnik::TemplateRecord& record);

/** Gives a template without sections when no version can be built from it. */
tarnik::TemplateRecord readStoredTemplate (const juce::var& json);
