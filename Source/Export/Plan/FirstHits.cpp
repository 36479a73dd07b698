#include "Plan/FirstHits.h"

#include "Basics/ParallelWork.h"
#include "Intake/AudioReader.h"
#include "Transitions/SoundBeforeCut.h"

static void keepFirstHitsOf (int track, QvxExportPlan& plan)
{
    std::unique_ptr<juce::AudioFormatReader> file;

    for (auto& clip : plan.clips)
    {
        if (clip.track != track || ! (clip.fadeInSeconds > 0))
            continue;

        if (file == nullptr)
            file = openAudioReader (juce::File (plan.tracks[static_cast<size_t> (track)].path));

        if (file == nullptr)
            return;

        if (! soundPrecedesCut (*file, std::llround (clip.offsetSeconds * file->sampleRate)))
            clip.fadeInSeconds = 0;
    }
}

void keepFirstHits (QvxExportPlan& plan)
{
    workInParallel (static_cast<int> (plan.tracks.size()),
                    juce::SystemStats::getNumCpus(),
                    [&] (int track) { keepFirstHitsOf (track, plan); });
}
