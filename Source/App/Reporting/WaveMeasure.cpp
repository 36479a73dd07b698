#include "Reporting/WaveMeasure.h"

#include "Basics/JsonValues.h"
#include "Basics/ParallelWork.h"
#include "Intake/AudioReader.h"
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

        if (const auto reader = openAudioReader (juce::File (song.audio.sources[source].path)))
            if (auto clip = renderSwellClip (*reader, bars.secondsPerBar, bars.offsetSeconds, swell); clip.ok)
                clips.push_back ({ swell.track, i, std::move (clip) });
    }

    return clips;
}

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
static juce::String
    silentPoints (const PeakEnvelope& picture, std::size_t track, double secondsPerBar, const ExportInputs& inputs)
{
    std::vector<bool> heard (picture.values.size());
    TrackRender render (inputs, track);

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

    return silent.joinIntoString (";");
}

void WaveMeasure::measure()
{
    for (const auto& item : items)
    {
        const auto clips = renderSwells (song, item.gestures);
        const auto pictures = versionTrackWaves (song, item.version, item.gestures, clips);
        const ExportInputs inputs { &song.audio.tracks, &song.audio.sources, &song.analysis,
                                    &item.version,      &item.gestures,      &clips };
        std::vector<juce::String> silent (pictures.size());

        workInParallel ((int) pictures.size(),
                        juce::SystemStats::getNumCpus(),
                        [&] (int number)
                        {
                            const auto track = (std::size_t) number;
                            silent[track] =
                                silentPoints (pictures[track], track, song.analysis.measurements.secondsPerBar, inputs);
                        });

        juce::StringArray all;
        for (const auto& points : silent)
            all.add (points);

        all.removeEmptyStrings();
        setJson (item.entry, "wave_vs_audio", all.joinIntoString (";"));
    }

    items.clear();
}
