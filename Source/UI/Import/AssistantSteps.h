#pragma once

#include <JuceHeader.h>

/** What the import assistant was given. */
enum class MaterialKind
{
    unknown, ///< nothing yet
    tracks, ///< stems, loops or a Loopcloud session
    fullMix ///< one finished mix
};

/** The steps of the import assistant, in their order. Each kind of material takes its own way through them. */
enum class AssistantStep
{
    drop, ///< drop and load
    grid, ///< tempo and bar one
    roles,
    sections, ///< of a finished mix
    build ///< template and length
};

std::vector<AssistantStep> assistantStepsForKind (MaterialKind kind);

// The texts of a step. The roles have no fixed body: see `RoleStep`.
juce::String stepTitle (AssistantStep step, MaterialKind kind);
juce::String stepCaption (AssistantStep step);
juce::String stepBody (AssistantStep step);
