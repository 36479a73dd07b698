#pragma once

#include "Planner/VersionClips.h"
#include "Rendering/ExportInputs.h"
#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

/** A song of short bars with a version of it, ready for export. */
struct SongOnDisk
{
    static constexpr double secondsPerBar = 0.5;

    SongOnDisk()
    {
        analysis.measurements.secondsPerBar = secondsPerBar;
        version.built = true;
    }

    /** A bass note with a level of a half, of which each sample is near the next. */
    static juce::AudioBuffer<float> bassNote (double sampleRate, double seconds)
    {
        juce::AudioBuffer<float> note (1, static_cast<int> (sampleRate * seconds));

        for (int i = 0; i < note.getNumSamples(); ++i)
            note.setSample (0, i, static_cast<float> (0.5 * std::cos (i * 380 / sampleRate)));

        return note;
    }

    void addTrack (const juce::String& name, const juce::AudioBuffer<float>& audio, double sampleRate)
    {
        tarnik::AnalysisTrack track;
        track.name = name.toStdString();
        track.role = "bass";
        tracks.push_back (std::move (track));

        const auto path = writeWav (folder.file (name + ".wav"), audio, sampleRate);
        sources.push_back ({ path, sampleRate, audio.getNumChannels(), audio.getNumSamples() / sampleRate });
    }

    /** Adds what the next track plays in the version. */
    void addLane (const std::vector<float>& gains, const std::vector<int>& sourceBars)
    {
        version.lanes.push_back ({ gains, sourceBars });
        version.bars = static_cast<int> (gains.size());
        version.clips = tarnik::clipsFromLanes (version.lanes, {});
    }

    /** Lets all tracks play as they are. */
    void playUnchanged (int bars)
    {
        std::vector<int> sourceBars (static_cast<std::size_t> (bars));
        std::iota (sourceBars.begin(), sourceBars.end(), 1);

        while (version.lanes.size() < tracks.size())
            addLane (std::vector<float> (sourceBars.size(), 1.0f), sourceBars);
    }

    ExportInputs inputs() const { return { &tracks, &sources, &analysis, &version, &gestures }; }

    const TemporaryFolder folder;
    std::vector<tarnik::AnalysisTrack> tracks;
    std::vector<QvxAudioLoader::SourceInfo> sources;
    tarnik::AnalysisResult analysis;
    tarnik::ArrangementVersion version;
    tarnik::gestures::Gestures gestures;
};
