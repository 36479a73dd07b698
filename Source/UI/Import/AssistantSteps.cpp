#include "Import/AssistantSteps.h"

std::vector<AssistantStep> assistantStepsForKind (MaterialKind kind)
{
    using enum AssistantStep;
    switch (kind)
    {
        case MaterialKind::unknown: return { drop, grid };
        case MaterialKind::tracks: return { drop, grid, roles, build };
        case MaterialKind::fullMix: return { drop, grid, sections };
    }
    return {};
}

juce::String stepTitle (AssistantStep step, MaterialKind kind)
{
    switch (step)
    {
        case AssistantStep::drop:
            return kind == MaterialKind::fullMix ? juce::translate ("Drop your track")
                                                 : juce::translate ("Drop your loops, stems or track");
        case AssistantStep::grid: return juce::translate ("Does the grid fit?");
        case AssistantStep::roles: return juce::translate ("Check the roles");
        case AssistantStep::sections: return juce::translate ("Where are the sections?");
        case AssistantStep::build: return juce::translate ("Where should it end up?");
    }
    return {};
}

juce::String stepCaption (AssistantStep step)
{
    switch (step)
    {
        case AssistantStep::drop: return juce::translate ("WAV, FLAC, AIFF or MP3");
        case AssistantStep::grid: return juce::translate ("tempo and bar one");
        case AssistantStep::roles: return juce::translate ("role, waveform, how sure");
        case AssistantStep::sections: return juce::translate ("play, drag, split, merge, name");
        case AssistantStep::build: return juce::translate ("genre, template and length");
    }
    return {};
}

juce::String stepBody (AssistantStep step)
{
    switch (step)
    {
        case AssistantStep::drop:
            return juce::translate ("WAV, FLAC, AIFF or MP3. Tempo and bar grid are measured while they load.");
        case AssistantStep::grid:
            return juce::translate (
                "Press Listen. The metronome tick should land on the tall turquoise bars. If it does "
                "not, try beat 2, 3 or 4.");
        case AssistantStep::roles: return {};
        case AssistantStep::sections:
            return juce::translate (
                "Click to jump there, then Play. Drag a boundary to move it. Double-click to split, a "
                "boundary to merge. Right-click to rename.");
        case AssistantStep::build:
            return juce::translate ("One template, one length. Everything else can wait until you see the result.");
    }
    return {};
}
