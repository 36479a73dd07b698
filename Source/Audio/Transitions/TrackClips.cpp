#include "Transitions/TrackClips.h"

#include "Intake/AudioReader.h"

#include <algorithm>

void addClip (std::span<const float> source, const ClipSpan& clip, std::span<float> target)
{
    const auto* from = source.data() + clip.sourceStart;
    auto* to = target.data() + clip.targetStart;

    const auto addFaded = [&] (std::int64_t start, std::int64_t end)
    {
        for (auto i = start; i < end; ++i)
            to[i] += clip.gain * from[i] * clip.edgeWeight (i);
    };

    const auto fadeInEnd = std::min (clip.fade, clip.length);
    const auto fadeOutStart = std::max (clip.length - clip.fade, fadeInEnd);
    addFaded (0, fadeInEnd);
    juce::FloatVectorOperations::addWithMultiply (to + fadeInEnd,
                                                  from + fadeInEnd,
                                                  clip.gain,
                                                  static_cast<std::size_t> (fadeOutStart - fadeInEnd));
    addFaded (fadeOutStart, clip.length);
}

/** The clips of a track that sound, cut to what there is of them. */
static std::vector<ClipSpan> clipsOfTrack (const tarnik::gestures::Gestures& gestures,
                                           std::uint64_t track,
                                           const ClipTiming& timing,
                                           std::int64_t sourceLength,
                                           std::int64_t targetLength)
{
    std::vector<ClipSpan> clips;

    for (const auto& piece : gestures.pieces)
        if (piece.track == track)
            if (auto clip = placeClip (piece, timing); clip && clip->fitInto (sourceLength, targetLength, timing))
                clips.push_back (*clip);

    return clips;
}

int addTrackClipsMono (const tarnik::gestures::Gestures& gestures,
                       std::uint64_t track,
                       std::span<const float> source,
                       const ClipTiming& timing,
                       std::span<float> target)
{
    const auto clips = clipsOfTrack (gestures, track, timing, std::ssize (source), std::ssize (target));

    for (const auto& clip : clips)
        addClip (source, clip, target);

    return static_cast<int> (clips.size());
}

/** Reads a piece of a clip and adds it; false when it can't be read. */
static bool renderPiece (juce::AudioFormatReader& reader,
                         const ClipSpan& clip,
                         std::int64_t start,
                         juce::AudioBuffer<float>& piece,
                         juce::AudioBuffer<float>& target)
{
    const auto length = static_cast<int> (std::min<std::int64_t> (piece.getNumSamples(), clip.length - start));
    piece.clear();

    if (! reader.read (&piece, 0, length, clip.sourceStart + start, true, true))
        return false;

    silenceBrokenSamples (piece);

    for (int channel = 0; channel < target.getNumChannels(); ++channel)
    {
        const auto* from = piece.getReadPointer (std::min (channel, static_cast<int> (reader.numChannels) - 1));
        auto* to = target.getWritePointer (channel, static_cast<int> (clip.targetStart + start));

        for (int i = 0; i < length; ++i)
            to[i] += clip.edgeWeight (start + i) * clip.gain * from[i];
    }

    return true;
}

int renderTrackClips (const tarnik::gestures::Gestures& gestures,
                      std::uint64_t track,
                      juce::AudioFormatReader& reader,
                      const ClipTiming& timing,
                      juce::AudioBuffer<float>& target,
                      const CancelFlag& cancelled)
{
    if (reader.numChannels == 0 || target.getNumChannels() == 0)
        return 0;

    juce::AudioBuffer<float> piece (std::max (2, static_cast<int> (reader.numChannels)), 4096);
    int rendered = 0;

    for (const auto& clip : clipsOfTrack (gestures, track, timing, reader.lengthInSamples, target.getNumSamples()))
    {
        auto start = std::int64_t { 0 };

        for (; start < clip.length; start += piece.getNumSamples())
        {
            if (isRaised (cancelled))
                return rendered;

            if (! renderPiece (reader, clip, start, piece, target))
                break;
        }

        rendered += start > 0 ? 1 : 0;
    }

    return rendered;
}
