#include "Loading/LoadProgress.h"

#include "Basics/Placeholders.h"

using QvxAnalysisJob::Stage;

static_assert (std::atomic<LoadProgress>::is_always_lock_free);

LoadProgress makeLoadProgress (Stage stage, int done, int total)
{
    constexpr int most = (1 << 24) - 1;
    const auto cut = [=] (int count) { return (std::uint64_t) std::clamp (count, 0, most); };

    LoadProgress progress;
    progress.stage = (std::uint64_t) stage;
    progress.done = cut (done);
    progress.total = cut (total);
    return progress;
}

juce::String reopeningText (const juce::String& songName)
{
    return fillPlaceholders (TRANS ("SESSION is being reopened"), { { "SESSION", songName } });
}

static LoadProgressTexts describeReading (int done, int total, const juce::String& songName)
{
    const auto fill = [&] (const juce::String& text)
    {
        return fillPlaceholders (
            text,
            { { "DONE", juce::String (done) }, { "COUNT", juce::String (total) }, { "NAME", songName } });
    };

    return { fill (TRANS ("DONE of COUNT files read from NAME")),
             fill (TRANS ("DONE of COUNT files read")),
             songName,
             total > 0 ? (double) done / total : -1 };
}

static LoadProgressTexts describeAnalysing (int tracks, const juce::String& songName)
{
    const auto fill = [&] (const juce::String& text) {
        return fillPlaceholders (text, { { "NAME", songName }, { "NUM", juce::String (tracks) } });
    };

    return { .title = fill (tracks == 1 ? TRANS ("analysing NAME") : TRANS ("analysing NAME, NUM tracks")),
             .step = TRANS ("analysing"),
             .detail = tracks == 1 ? songName : fill (TRANS ("NAME, NUM tracks")),
             .canBeCancelled = false };
}

std::optional<LoadProgressTexts>
    describeProgress (const LoadProgress& progress, const juce::String& songName, bool isReopening)
{
    const auto stage = (Stage) progress.stage;

    if (stage != Stage::Reading && stage != Stage::Analysing)
        return {};

    auto texts = stage == Stage::Reading ? describeReading ((int) progress.done, (int) progress.total, songName)
                                         : describeAnalysing ((int) progress.total, songName);
    if (isReopening)
        texts.title = texts.step = reopeningText (songName);

    return texts;
}
