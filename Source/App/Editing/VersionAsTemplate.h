#pragma once

#include "Planner/FittedSection.h"
#include "Planner/TemplateRecord.h"

#include <JuceHeader.h>

/** Whether the shown card can be saved as a template, and if not, why. */
enum class TemplateCardState
{
    noCards = 0,
    originalShown = 1,
    specialCardShown = 2,
    fullMix = 3,
    canBeSaved = 4
};

/** Why a card can't be saved; empty when it can. */
juce::String saveAsTemplateRefusal (TemplateCardState state);

/** The template that a version's sections make: their lengths, with the energies and shapes of the template behind it. */
struct VersionTemplate
{
    tarnik::TemplateRecord record; ///< without sections when the version makes none
    juce::String refusal; ///< why it doesn't
};

VersionTemplate checkVersionAsTemplate (const tarnik::TemplateRecord& base,
                                        const std::vector<tarnik::FittedSection>& sections,
                                        int bars);

/** What the new template keeps of version and template. */
juce::String saveAsTemplateExplanation (const juce::String& versionName,
                                        const tarnik::TemplateRecord& record,
                                        const juce::String& templateName);

/** A name with a remark in brackets; without a remark the name alone. */
juce::String joinNameAndDetail (const juce::String& name, const juce::String& detail);
