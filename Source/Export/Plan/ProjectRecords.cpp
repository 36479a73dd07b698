#include "Plan/ProjectRecords.h"

#include "Basics/Placeholders.h"

juce::File writingSiblingOf (const juce::File& target)
{
    return target.getSiblingFile (target.getFileName() + " (writing)");
}
juce::File oldSiblingOf (const juce::File& target) { return target.getSiblingFile (target.getFileName() + " (old)"); }

juce::String tailWarningFor (const juce::String& trackName)
{
    return fillPlaceholders ("Tail bars were not included for: TRACK", { { "TRACK", trackName } });
}

void addTailWarnings (const QvxExportPlan& plan, juce::StringArray& warnings)
{
    for (const auto& clip : plan.clips)
        if (clip.tail)
            warnings.addIfNotAlreadyThere (tailWarningFor (plan.tracks[static_cast<size_t> (clip.track)].name));
}
