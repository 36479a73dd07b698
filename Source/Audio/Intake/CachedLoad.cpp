#include "Intake/CachedLoad.h"

#include "Intake/CacheEntry.h"
#include "TrackCache/TrackCacheKey.h"

using QvxAnalysisJob::Stage;
using QvxAudioLoader::Mode;
using QvxCachedLoad::Ergebnis;

static void tell (const QvxAnalysisJob::Progress& progress, Stage stage, int done, int total)
{
    if (progress)
        progress (stage, done, total);
}

namespace
{
struct KnownTempo
{
    double bpm;
    double gridStart;
};
} // namespace

/** Returns false when the analysis failed; the result then tells why. */
static bool analyse (Ergebnis& result, std::optional<KnownTempo> tempo, tarnik::Vocabulary vocabulary)
{
    const auto& audio = result.audio;
    const auto& tracks = audio.analysisTracks.empty() ? audio.tracks : audio.analysisTracks;
    const auto isStems = result.mode != Mode::FullMix;
    try
    {
        result.analysis = tempo
                              ? tarnik::analyseTracksAtTempo (tracks, tempo->bpm, tempo->gridStart, vocabulary, isStems)
                              : tarnik::analyseTracks (tracks, result.folder.toStdString(), vocabulary, isStems);
        return true;
    }
    catch (const std::exception& exception)
    {
        result.audio.error = "Analysis failed: " + juce::String::fromUTF8 (exception.what());
        return false;
    }
}

Ergebnis QvxCachedLoad::run (const juce::StringArray& files,
                             const juce::String& folder,
                             const QvxAnalysisJob::Progress& progress,
                             const CancelFlag& cancel,
                             tarnik::Vocabulary vocabulary,
                             Mode mode,
                             const QvxTrackCache::Access& access,
                             double tempoHint)
{
    const auto key = trackCacheKeyText (files);
    auto cached = QvxTrackCache::readEntry (access, key, files);
    if (cached && QvxAudioLoader::checkConsistency (*cached, mode))
    {
        auto result = analyseLoaded (std::move (*cached), folder, mode, vocabulary, progress, cancel, tempoHint);
        result.cacheHit = true;
        result.cacheKey = key;
        result.entryBytes = access.entryBytes (key);
        return result;
    }

    auto result = loadAndAnalyse (files, folder, progress, cancel, vocabulary, mode, tempoHint);
    result.cacheKey = key;
    if (! result.cancelled)
        result.bytesWritten = result.entryBytes = QvxTrackCache::writeEntry (access, key, result.audio);
    return result;
}

Ergebnis QvxCachedLoad::loadAndAnalyse (const juce::StringArray& files,
                                        const juce::String& folder,
                                        const QvxAnalysisJob::Progress& progress,
                                        const CancelFlag& cancel,
                                        tarnik::Vocabulary vocabulary,
                                        Mode mode,
                                        double tempoHint)
{
    const auto reading = [&] (int done, int total, const juce::String&)
    { tell (progress, Stage::Reading, done, total); };
    auto audio = QvxAudioLoader::run (files, reading, juce::SystemStats::getNumCpus(), cancel, mode);
    if (! audio.cancelled && audio.error.isEmpty())
        return analyseLoaded (std::move (audio), folder, mode, vocabulary, progress, cancel, tempoHint);

    tell (progress, Stage::Done, files.size(), files.size());
    Ergebnis result;
    result.cancelled = audio.cancelled;
    result.audio = std::move (audio);
    result.folder = folder;
    result.mode = mode;
    return result;
}

Ergebnis QvxCachedLoad::analyseLoaded (QvxAudioLoader::Result audio,
                                       const juce::String& folder,
                                       Mode mode,
                                       tarnik::Vocabulary vocabulary,
                                       const QvxAnalysisJob::Progress& progress,
                                       const CancelFlag& cancel,
                                       double tempoHint)
{
    Ergebnis result;
    result.audio = std::move (audio);
    result.folder = folder;
    result.mode = mode;

    const auto count = static_cast<int> (result.audio.sources.size());
    tell (progress, Stage::Analysing, count, count);

    result.cancelled = isRaised (cancel);
    const auto tempo = tempoHint > 0 ? std::optional (KnownTempo { tempoHint, 0 }) : std::nullopt;
    if (! result.cancelled && ! analyse (result, tempo, vocabulary))
        result.audio.tracks.clear();

    tell (progress, Stage::Done, count, count);
    return result;
}

Ergebnis QvxCachedLoad::reanalyse (QvxAudioLoader::Result audio,
                                   const juce::String& folder,
                                   bool fixedTempo,
                                   double bpm,
                                   double gridStart,
                                   int downbeat,
                                   tarnik::Vocabulary vocabulary)
{
    Ergebnis result;
    result.audio = std::move (audio);
    result.folder = folder;
    result.isReanalysis = true;
    result.fixedTempo = fixedTempo;
    result.mode = result.audio.analysisTracks.empty() ? Mode::Stems : Mode::FullMix;
    result.downbeat = downbeat;

    analyse (result, fixedTempo ? std::optional (KnownTempo { bpm, gridStart }) : std::nullopt, vocabulary);
    return result;
}
