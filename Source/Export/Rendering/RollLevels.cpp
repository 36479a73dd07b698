#include "Rendering/RollLevels.h"

#include "Analysis/AnalysisTrack.h"
#include "Intake/AudioReader.h"
#include "Samples/Resampler.h"

#include <map>

/** The power of a signal, times its length in seconds. */
static double energyOf (const std::vector<double>& signal, double sampleRate)
{
    return std::inner_product (signal.begin(), signal.end(), signal.begin(), 0.0) / sampleRate;
}

/** The level that the preview hears of a snippet, in relation to its whole level. */
static float shareInPreview (juce::AudioFormatReader& reader, const ClipSpan& snippet)
{
    const auto length = std::min<std::int64_t> (snippet.length, reader.lengthInSamples - snippet.sourceStart);

    if (! (reader.sampleRate > tarnik::analysisSampleRate) || length <= 0)
        return 1;

    juce::AudioBuffer<float> audio (reader.numChannels == 1 ? 1 : 2, static_cast<int> (length));
    audio.clear();

    if (! reader.read (&audio, 0, audio.getNumSamples(), snippet.sourceStart, true, true))
        return 1;

    silenceBrokenSamples (audio);
    auto whole = 0.0, heard = 0.0;

    for (int channel = 0; channel < audio.getNumChannels(); ++channel)
    {
        const std::vector<double> signal (audio.getReadPointer (channel), audio.getReadPointer (channel) + length);
        whole += energyOf (signal, reader.sampleRate);
        heard += energyOf (resampleTo22050 (signal, reader.sampleRate), tarnik::analysisSampleRate);
    }

    return whole > 0 ? static_cast<float> (std::sqrt (std::min (heard / whole, 1.0))) : 1.0f;
}

std::vector<tarnik::gestures::RollPiece> rollsForFile (const tarnik::gestures::Gestures& gestures,
                                                       std::uint64_t track,
                                                       juce::AudioFormatReader& reader,
                                                       const ClipTiming& timing)
{
    std::map<std::pair<std::int64_t, std::int64_t>, float> shares; // most pieces repeat the same snippet
    std::vector<tarnik::gestures::RollPiece> rolls;

    for (auto piece : gestures.pieces)
    {
        const auto snippet = piece.track == track ? placeClip (piece, timing) : std::nullopt;

        if (! snippet)
            continue;

        const auto [share, isNew] = shares.try_emplace ({ snippet->sourceStart, snippet->length });

        if (isNew)
            share->second = shareInPreview (reader, *snippet);

        piece.gain *= share->second;
        rolls.push_back (piece);
    }

    return rolls;
}
