#include "Preview/MixBuild.h"

#include "Basics/LargeMemory.h"
#include "Basics/ParallelWork.h"
#include "Preview/MixDown.h"
#include "Preview/VersionSound.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <limits>

/** Peaks of blocks that are still silent. */
static std::vector<float> silentLevels (std::size_t sampleCount)
{
    return std::vector<float> ((sampleCount + QvxMix::levelBlock - 1) / QvxMix::levelBlock);
}

/** Plays every track from its beginning. */
static void buildMaterialMix (const MixRequest& request, const CancelFlag& cancelled, QvxMix& mix)
{
    constexpr auto partLength = 64 * QvxMix::levelBlock;
    std::size_t length = 0;

    for (const auto index : activeMixTrackIndices (request.tracks))
    {
        const auto sampleCount = request.tracks[index].samples.size();
        mix.trackLevels[index] = silentLevels (sampleCount);
        length = std::max (length, sampleCount);
    }

    reserveLarge (mix.samples, length);
    mix.samples.resize (length);
    const auto heard = heardTracks (request, std::numeric_limits<std::size_t>::max());

    const auto buildPart = [&] (int part)
    {
        const auto start = static_cast<std::size_t> (part) * partLength;

        for (const auto& track : heard)
            if (const std::span signal (track.track->samples); start < signal.size() && ! isRaised (cancelled))
                addToMix (track, signal.subspan (start, std::min (partLength, signal.size() - start)), start, mix);
    };

    const auto parts = static_cast<int> ((length + partLength - 1) / partLength);
    workInParallel (parts, juce::SystemStats::getNumCpus(), buildPart);
}

/** The log's line for each filter sweep of a track. */
static void addSweepNotes (const HeardTrack& heard, const MixRequest& request, std::vector<juce::String>& notes)
{
    if (! request.gestures)
        return;

    for (const auto& sweep : request.gestures->sweeps)
        for (const auto& lane : sweep.lanes)
            if (lane.track == heard.number && lane.on)
                notes.push_back ("Gesture | sweep | drop bar " + juce::String (std::llround (sweep.at + sweep.length))
                                 + " | track " + juce::String::fromUTF8 (heard.track->name.c_str()) + " | peak "
                                 + juce::String (lane.peak, 3) + " depth " + juce::String (lane.depth, 3));
}

/** Plays the version with its transitions. */
static void buildProposalMix (const MixRequest& request, const CancelFlag& cancelled, BuiltMix& built)
{
    const VersionSound sound (request.version,
                              request.secondsPerBar,
                              request.offsetSeconds,
                              request.gestures ? &*request.gestures : nullptr,
                              request.swellClips.get());
    auto& mix = *built.mix;
    const auto length = static_cast<std::size_t> (sound.whole().length);
    reserveLarge (mix.samples, length);
    mix.samples.resize (length);
    mix.trackLevels.assign (request.tracks.size(), silentLevels (mix.samples.size()));

    const auto trackCount = std::min (request.version.lanes.size(), activeMixTrackIndices (request.tracks).size());
    const auto heard = heardTracks (request, trackCount);
    const auto stretches = sound.independentStretches();
    std::atomic<int> clips = 0, swells = 0, sweeps = 0;

    const auto buildStretch = [&] (int number)
    {
        const auto& stretch = stretches[static_cast<std::size_t> (number)];
        std::vector<float> signal;

        for (const auto& track : heard)
        {
            if (isRaised (cancelled))
                return;

            const auto rendered = sound.render (track.number, track.track->samples, stretch, signal, cancelled);
            clips += rendered.clips;
            swells += rendered.swells;
            sweeps += rendered.sweeps;
            addToMix (track, signal, static_cast<std::size_t> (stretch.start), mix);
        }
    };

    workInParallel (static_cast<int> (stretches.size()), juce::SystemStats::getNumCpus(), buildStretch);

    built.clipCount = clips;
    built.swellCount = swells;
    built.sweepCount = sweeps;

    for (const auto& track : heard)
        addSweepNotes (track, request, built.notes);
}

std::optional<BuiltMix> buildMix (const MixRequest& request, const CancelFlag& cancelled)
{
    const auto startTime = std::chrono::steady_clock::now();

    BuiltMix built;
    built.versionMode = request.versionMode;
    built.secondsPerBar = request.secondsPerBar;
    built.offsetSeconds = request.offsetSeconds;
    built.trackCount = static_cast<int> (request.tracks.size());
    built.empty = request.versionMode && (! request.version.built || ! (request.secondsPerBar > 0));

    if (built.empty)
        return built;

    built.mix = std::make_shared<QvxMix>();
    built.mix->trackLevels.resize (request.tracks.size());

    if (request.versionMode)
        buildProposalMix (request, cancelled, built);
    else
        buildMaterialMix (request, cancelled, *built.mix);

    if (isRaised (cancelled))
        return {};

    built.buildMs = std::chrono::duration<double, std::milli> (std::chrono::steady_clock::now() - startTime).count();

    if (request.versionMode)
        built.notes.push_back ("Mix | proposal built | " + juce::String (built.buildMs, 2) + " ms");

    return built;
}
