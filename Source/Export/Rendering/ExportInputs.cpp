#include "Rendering/ExportInputs.h"

static tarnik::AnalysisTrack withoutSamples (const tarnik::AnalysisTrack& track)
{
    // Naming the fields one by one spares a copy of hundreds of megabytes; it no longer compiles when one is added.
    const auto& [key,
                 name,
                 role,
                 roleByName,
                 hasMark,
                 mark,
                 markWord,
                 roleMatched,
                 voiceInHarm,
                 sendEffect,
                 silent,
                 peak,
                 samples] = track;
    return { key,         name,        role,       roleByName, hasMark, mark, markWord,
             roleMatched, voiceInHarm, sendEffect, silent,     peak,    {} };
}

static std::vector<tarnik::AnalysisTrack> withoutSamples (const std::vector<tarnik::AnalysisTrack>* tracks)
{
    std::vector<tarnik::AnalysisTrack> copies;
    if (tracks != nullptr)
        for (const auto& track : *tracks)
            copies.push_back (withoutSamples (track));
    return copies;
}

template <typename Part>
static Part copyOf (const Part* part)
{
    return part != nullptr ? *part : Part();
}

QvxWindowAudioExport::Snapshot::Snapshot (const ExportInputs& inputs)
    : tracks (withoutSamples (inputs.tracks)),
      sources (copyOf (inputs.sources)),
      analysis (copyOf (inputs.analysis)),
      version (copyOf (inputs.version)),
      gestures (copyOf (inputs.gestures))
{
}

std::shared_ptr<const QvxWindowAudioExport::Snapshot> makeExportSnapshot (const ExportInputs& inputs)
{
    return std::make_shared<const QvxWindowAudioExport::Snapshot> (inputs);
}

ExportInputs snapshotInputs (const QvxWindowAudioExport::Snapshot& snapshot)
{
    return { &snapshot.tracks, &snapshot.sources, &snapshot.analysis, &snapshot.version, &snapshot.gestures };
}
