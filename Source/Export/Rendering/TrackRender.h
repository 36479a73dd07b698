#pragma once

#include "Rendering/ExportInputs.h"
#include "Rendering/ExportProgress.h"
#include "Rendering/TrackSegments.h"

/** Renders a track of a version from its file: in stereo, at the file's own sample rate, and with all its transitions. */
class TrackRender
{
public:
    /** Opens the file and renders the track's swells.
        @param track number of the track in the version
    */
    TrackRender (const ExportInputs& inputs, std::size_t track, const CancelFlag& cancelled = {});

    /** Whether there is a version, and a file with sound for the track. */
    bool isReady() const { return reader != nullptr; }

    double sampleRate() const { return timing.sampleRate; }

    /** Length of the whole track in samples. It rings on for half a second behind the last bar. */
    std::int64_t length() const { return wholeLength; }

    /** The version in parts of some ten seconds or more. Each can be rendered on its own, as no transition leaves it. They
        are the same for all tracks of one sample rate.
    */
    std::vector<SampleRange> parts() const;

    /** Renders a part of the track into a buffer with two channels and the length of the part. What is left of a cancelled
        render is of no use.
    */
    void render (const SampleRange& part, juce::AudioBuffer<float>& target);

private:
    void addSegments (const SampleRange& part, juce::AudioBuffer<float>& target);
    void addSwells (const ClipTiming& partTiming, juce::AudioBuffer<float>& target) const;

    CancelFlag cancelled;
    std::unique_ptr<juce::AudioFormatReader> reader;
    ClipTiming timing; ///< of the whole track
    std::int64_t wholeLength = 0;
    std::uint64_t track;
    std::vector<TrackSegment> segments;
    tarnik::gestures::Gestures gestures; ///< its rolls and sweeps
    std::vector<QvxSwellRender::ClipAudio> swells;
};

/** Renders a whole track.
    @param track      number of the track in the version
    @param sampleRate becomes that of the track's file
    @param progress   hears percents
    @return false when the track can't be rendered, or was cancelled
*/
bool renderTrackCore (const ExportInputs& inputs,
                      std::size_t track,
                      juce::AudioBuffer<float>& buffer,
                      double& sampleRate,
                      const CancelFlag& cancelled = {},
                      const ExportProgress& progress = {});

/** The same, to the end and without a word. */
bool renderTrackToBuffer (const ExportInputs& inputs,
                          std::size_t track,
                          juce::AudioBuffer<float>& buffer,
                          double& sampleRate);

/** The name of a track of the version; "Track" when there is none. */
juce::String exportTrackLabel (const ExportInputs& inputs, std::size_t track);
