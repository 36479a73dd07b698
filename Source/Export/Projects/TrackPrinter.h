#pragma once

#include "Files/ExportFileNames.h"
#include "Projects/TransitionPrints.h"

/** Renders tracks with and without their transitions, and keeps the bars that differ as files. */
class TrackPrinter
{
public:
    /** @param print takes the files' number, warnings and the reason of a failure */
    TrackPrinter (const ProjectExportRequest& request, TransitionPrint& print, CancelFlag cancelled);

    /** Replaces the clips of a track by what a project plays in their place. Returns false when the export can't go on. */
    bool printTrack (int track, std::vector<QvxExportPlan::Clip>& clips);

private:
    bool fail (const juce::String& error);
    void keepWithoutTransitions (int track, std::vector<QvxExportPlan::Clip>& clips);
    std::vector<bool> barsToPrint (int track, const std::vector<QvxExportPlan::Clip>& clips) const;
    bool printBars (int track, const tarnik::BarRange& run, std::vector<QvxExportPlan::Clip>& clips);
    int startSampleOf (int bar) const;

    const ProjectExportRequest& request;
    TransitionPrint& print;
    const CancelFlag cancelled;
    UniqueNames names;
    juce::AudioBuffer<float> wet; ///< the track with its transitions
    juce::AudioBuffer<float> dry; ///< and without them
    double sampleRate = 0;
};
