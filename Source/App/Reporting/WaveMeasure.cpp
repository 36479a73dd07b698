#include "Reporting/WaveMeasure.h"

#include "Basics/JsonValues.h"
#include "Basics/ParallelWork.h"
#include "Intake/StereoReader.h"
#include "Rendering/TrackRender.h"
#include "Rows/TrackPictures.h"

using QvxSwellRender::FinishedClip;

void WaveMeasure::add (const juce::var& entry,
                       const tarnik::ArrangementVersion& version,
                       tarnik::gestures::Gestures gestures)
{
    if (! song.isFullMix())
        items.push_back ({ entry, version, std::move (gestures) });
}

void WaveMeasure::addOriginal (const juce::var& entry)
{
    const auto bars = (int) song.analysis.measurements.bars;
    tarnik::ArrangementVersion original;
    original.built = true;
    original.bars = bars;

    tarnik::Lane lane { std::vector<float> ((std::size_t) bars, 1.0f), std::vector<int> ((std::size_t) bars) };
    std::iota (lane.sourceBars.begin(), lane.sourceBars.end(), 1);

    for (std::size_t track = 0; track < tarnik::activeTrackIndices (song.audio.tracks).size(); ++track)
    {
        original.lanes.push_back (lane);
        original.clips.push_back ({ .track = track, .fromBar = 1, .toBar = bars, .sourceStart = 1, .gain = 1 });
    }

    add (entry, original, {});
}

//======================================================================================================================
/** Renders the swells of a version in the quality of their files. */
static std::vector<FinishedClip> renderSwells (const Song& song, const tarnik::gestures::Gestures& gestures)
{
    const auto active = tarnik::activeTrackIndices (song.audio.tracks);
    const auto& bars = song.analysis.measurements;
    std::vector<FinishedClip> clips;

    for (std::size_t i = 0; i < gestures.swells.size(); ++i)
    {
        const auto& swell = gestures.swells[i];
        const auto source = swell.track < active.size() ? active[swell.track] : song.audio.sources.size();

        if (source >= song.audio.sources.size())
            continue;

        if (const auto reader = openStereoReader (juce::File (song.audio.sources[source].path)))
            if (auto clip = renderSwellClip (*reader, bars.secondsPerBar, bars.offsetSeconds, swell); clip.ok)
                clips.push_back ({ swell.track, i, std::move (clip) });
    }

    return clips;
}

namespace
{
/** A file that is decoded once and then read many times. */
class DecodedFile
{
public:
    explicit DecodedFile (const juce::String& path)
    {
        const auto file = path.isEmpty() ? nullptr : openStereoReader (juce::File (path));

        if (file == nullptr || file->lengthInSamples > std::numeric_limits<int>::max())
            return;

        sampleRate = file->sampleRate;
        audio.setSize ((int) file->numChannels, (int) file->lengthInSamples);
        file->read (&audio, 0, audio.getNumSamples(), 0, true, true);
    }

    /** Null when the file couldn't be decoded: whoever needs it may open it himself. */
    std::unique_ptr<juce::AudioFormatReader> makeReader() const
    {
        return sampleRate > 0 ? std::make_unique<Reader> (*this) : nullptr;
    }

private:
    struct Reader : juce::AudioFormatReader
    {
        explicit Reader (const DecodedFile& file)
            : AudioFormatReader (nullptr, "decoded"),
              audio (file.audio)
        {
            sampleRate = file.sampleRate;
            bitsPerSample = 32;
            usesFloatingPointData = true;
            lengthInSamples = audio.getNumSamples();
            numChannels = (unsigned int) audio.getNumChannels();
        }

        bool readSamples (int* const* targets, int targetCount, int offset, juce::int64 start, int length) override
        {
            clearSamplesBeyondAvailableLength (targets, targetCount, offset, start, length, lengthInSamples);

            for (int channel = 0; channel < targetCount; ++channel)
                if (targets[channel] != nullptr && length > 0)
                {
                    auto* target = reinterpret_cast<float*> (targets[channel]) + offset;

                    if (channel < audio.getNumChannels())
                        juce::FloatVectorOperations::copy (target, audio.getReadPointer (channel, (int) start), length);
                    else
                        juce::FloatVectorOperations::clear (target, length);
                }

            return true;
        }

        const juce::AudioBuffer<float>& audio;
    };

    juce::AudioBuffer<float> audio;
    double sampleRate = 0;
};
} // namespace

/** Part of a track's highest point that can still be seen in its row. What is lower are traces of filters. */
static constexpr auto visible = 0.01f;

/** How far sounds spread when they are brought to the sample rate that pictures are drawn from, in samples of the file. */
static constexpr auto spread = 66;

/** Marks the points of a picture in whose time a rendered part of the track isn't silent. */
static void markHeardPoints (const juce::AudioBuffer<float>& audio,
                             double pointLength,
                             SampleRange part,
                             std::vector<bool>& heard)
{
    const auto startOf = [pointLength] (std::size_t point)
    { return std::llround (pointLength * static_cast<double> (point)); };
    const auto end = part.start + part.length;
    const auto firstPoint = std::max (0.0, static_cast<double> (part.start - spread) / pointLength - 1);

    for (auto point = static_cast<std::size_t> (firstPoint); point < heard.size() && startOf (point) - spread < end;
         ++point)
    {
        const auto from = std::max<std::int64_t> (startOf (point) - spread, part.start) - part.start;
        const auto to = std::min<std::int64_t> (startOf (point + 1) + spread, end) - part.start;

        if (from < to && audio.getMagnitude (static_cast<int> (from), static_cast<int> (to - from)) > 0)
            heard[point] = true;
    }
}

/** The drawn points of a track at which its rendered audio is silent. */
static juce::StringArray silentPoints (const PeakEnvelope& picture,
                                       std::size_t track,
                                       double secondsPerBar,
                                       const ExportInputs& inputs,
                                       const DecodedFile& file)
{
    std::vector<bool> heard (picture.values.size());
    TrackRender render (inputs, track, {}, file.makeReader());

    if (render.isReady())
    {
        juce::AudioBuffer<float> audio;

        for (const auto& part : renderParts (inputs, render.sampleRate()))
        {
            audio.setSize (2, static_cast<int> (part.length), false, false, true);
            render.render (part, audio);
            markHeardPoints (audio, secondsPerBar * render.sampleRate() / picture.pointsPerBar, part, heard);
        }
    }

    juce::StringArray silent;

    for (std::size_t point = 0; point < heard.size(); ++point)
        if (picture.values[point] > visible * picture.peak && ! heard[point])
            silent.add (juce::String (track) + ":" + juce::String (point));

    return silent;
}

/** How many files can be in memory at once, beside all else. */
static int filesInMemory (const std::vector<QvxAudioLoader::SourceInfo>& sources)
{
    auto largest = 1.0;

    for (const auto& source : sources)
        largest = std::max (largest, source.seconds * source.sampleRate * source.channels * sizeof (float));

    const auto room = juce::SystemStats::getMemorySizeInMegabytes() * 1e6 / 4;
    return juce::jlimit (1, juce::SystemStats::getNumCpus(), static_cast<int> (std::min (room / largest, 1000.0)));
}

void WaveMeasure::measureWaveVsAudio()
{
    const auto active = tarnik::activeTrackIndices (song.audio.tracks);
    const auto& sources = song.audio.sources;

    for (auto& item : items)
    {
        item.pictures = versionTrackWaves (song, item.version, item.gestures, renderSwells (song, item.gestures));
        item.silent.resize (item.pictures.size());
    }

    workInParallel ((int) active.size(),
                    filesInMemory (sources),
                    [&] (int number)
                    {
                        const auto track = (std::size_t) number;
                        const DecodedFile file (active[track] < sources.size() ? sources[active[track]].path : "");

                        for (auto& item : items)
                            if (track < item.pictures.size())
                                item.silent[track] = silentPoints (
                                    item.pictures[track],
                                    track,
                                    song.analysis.measurements.secondsPerBar,
                                    { &song.audio.tracks, &sources, &song.analysis, &item.version, &item.gestures },
                                    file);
                    });

    for (const auto& item : items)
    {
        juce::StringArray all;

        for (const auto& points : item.silent)
            all.addArray (points);

        setJson (item.entry, "wave_vs_audio", all.joinIntoString (";"));
    }

    items.clear();
}
