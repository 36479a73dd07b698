#include "Loading/LoadJob.h"

using QvxAnalysisJob::Stage;
using QvxCachedLoad::Ergebnis;

static std::shared_ptr<std::atomic<LoadProgress>> progressOf (int files)
{
    return std::make_shared<std::atomic<LoadProgress>> (makeLoadProgress (Stage::Reading, 0, files));
}

LoadJob::LoadJob (QvxCachedLoad::Request request)
    : measures (false),
      progress (progressOf (request.files.size()))
{
    request.cancel = cancelFlag;
    request.progress = [shared = progress] (Stage stage, int done, int total)
    { *shared = makeLoadProgress (stage, done, total); };
    result = std::async (std::launch::async, [request] { return QvxCachedLoad::run (request); });
}

LoadJob::LoadJob (const juce::String& songName,
                  const std::optional<QvxCachedLoad::KnownTempo>& tempo,
                  int downbeat,
                  tarnik::Vocabulary vocabulary)
    : measures (true),
      progress (progressOf (0))
{
    result = std::async (std::launch::async,
                         [=, audio = audioToMeasure.get_future()]() mutable
                         { return QvxCachedLoad::reanalyse (audio.get(), songName, tempo, downbeat, vocabulary); });
}

bool LoadJob::hasEnded() const { return result.wait_for (std::chrono::seconds (0)) == std::future_status::ready; }

Ergebnis LoadJob::takeResult()
{
    try
    {
        return result.get();
    }
    catch (const std::exception& exception)
    {
        Ergebnis failed;
        failed.isReanalysis = measures;
        failed.audio.error = juce::String::fromUTF8 (exception.what());
        return failed;
    }
}
