#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Gestures/Gestures.h"
#include "Intake/AudioLoader.h"
#include "Pipeline/AnalysisResult.h"
#include "Planner/ArrangementVersion.h"

/** What an export reads. Any part may be missing; whoever needs one looks first. */
struct ExportInputs
{
    const std::vector<tarnik::AnalysisTrack>* tracks = nullptr; ///< the loaded material; its samples are never read
    const std::vector<QvxAudioLoader::SourceInfo>* sources = nullptr; ///< the file of each track
    const tarnik::AnalysisResult* analysis = nullptr; ///< its bars
    const tarnik::ArrangementVersion* version = nullptr; ///< what is exported; nothing for the tracks as they arrived
    const tarnik::gestures::Gestures* gestures = nullptr; ///< the version's transitions
};

namespace QvxWindowAudioExport
{
/** What an export reads, as it was when the user asked for it: the window may go on changing its own. */
struct Snapshot
{
    /** Copies all that the inputs have; the rest stays empty. */
    explicit Snapshot (const ExportInputs& inputs);

    const std::vector<tarnik::AnalysisTrack> tracks; ///< without samples: exports read the files themselves
    const std::vector<QvxAudioLoader::SourceInfo> sources;
    const tarnik::AnalysisResult analysis;
    const tarnik::ArrangementVersion version;
    const tarnik::gestures::Gestures gestures;
};
} // namespace QvxWindowAudioExport

std::shared_ptr<const QvxWindowAudioExport::Snapshot> makeExportSnapshot (const ExportInputs& inputs);

/** Inputs that point into a snapshot, at empty parts too. They are valid as long as the snapshot lives. */
ExportInputs snapshotInputs (const QvxWindowAudioExport::Snapshot& snapshot);
