#include "Transitions/TrackSweeps.h"

#include "Gestures/SweepCurve.h"
#include "Gestures/SweepFilter.h"

#include <algorithm>
#include <array>

using namespace tarnik::gestures;

/** The filter moves on every so many samples. */
static constexpr std::int64_t blockLength = 512;

/** The filter at a moment of a sweep, from 0 at its start to 1 at the drop. */
static Butterworth4
    sweepFilterAt (const FilterSweep& sweep, const SweepLane& lane, double progress, const ClipTiming& timing)
{
    const auto cutoff = filterSweepCutoff (sweep, progress, timing.sampleRate, lane.peak, lane.depth);
    const auto shareOfRange = cutoff / (timing.sampleRate / 2);
    return sweep.kind == 1 ? makeButterworth4Kind0 (shareOfRange) : makeButterworth4Kind1 (shareOfRange);
}

/** Filters a block of a sweep. The filter starts out of silence, and the drop goes on without it, so at both ends of the
    sweep the sound blends over.
    @param start place of the block in the sweep
*/
static void filterBlock (const Butterworth4& filter,
                         Butterworth4State& state,
                         const ClipSpan& ends,
                         std::int64_t start,
                         std::span<float> block)
{
    std::array<float, blockLength> dry;
    std::copy (block.begin(), block.end(), dry.begin());
    processButterworth4 (filter, state, block);

    for (std::size_t i = 0; i < block.size(); ++i)
        if (const auto weight = ends.edgeWeight (start + static_cast<std::int64_t> (i)); weight < 1)
            block[i] = weight * block[i] + (1 - weight) * dry[i];
}

/** Runs one sweep over all channels; false when it was cancelled. */
static bool applySweep (const FilterSweep& sweep,
                        const SweepLane& lane,
                        const SweepSpan& span,
                        const ClipTiming& timing,
                        juce::AudioBuffer<float>& signal,
                        const CancelFlag& cancelled)
{
    std::vector<Butterworth4State> states (static_cast<std::size_t> (signal.getNumChannels()));
    ClipSpan ends;
    ends.setLength (span.length, timing);

    for (std::int64_t start = 0; start < span.insideLength; start += blockLength)
    {
        if (isRaised (cancelled))
            return false;

        const auto progress = static_cast<double> (start) / static_cast<double> (span.length);
        const auto filter = sweepFilterAt (sweep, lane, progress, timing);
        const auto length = static_cast<std::size_t> (std::min (blockLength, span.insideLength - start));

        const auto position = static_cast<int> (span.start + start);

        for (int channel = 0; channel < signal.getNumChannels(); ++channel)
            filterBlock (filter,
                         states[static_cast<std::size_t> (channel)],
                         ends,
                         start,
                         { signal.getWritePointer (channel, position), length });
    }

    return true;
}

int applyFilterSweeps (const Gestures& gestures,
                       const ClipTiming& timing,
                       std::uint64_t track,
                       juce::AudioBuffer<float>& signal,
                       const CancelFlag& cancelled)
{
    if (! (timing.samplesPerBar > 0) || ! (timing.sampleRate > 0) || signal.getNumChannels() == 0)
        return 0;

    int applied = 0;

    for (const auto& sweep : gestures.sweeps)
    {
        const auto lane =
            std::find_if (sweep.lanes.begin(),
                          sweep.lanes.end(),
                          [=] (const auto& candidate) { return candidate.track == track && candidate.on; });
        const auto span = placeSweep (sweep.at, sweep.length, timing, signal.getNumSamples());

        if (lane == sweep.lanes.end() || ! span)
            continue;

        if (! applySweep (sweep, *lane, *span, timing, signal, cancelled))
            break;

        ++applied;
    }

    return applied;
}

int applyFilterSweepsMono (const Gestures& gestures,
                           const ClipTiming& timing,
                           std::uint64_t track,
                           std::span<float> signal,
                           const CancelFlag& cancelled)
{
    auto* const channel = signal.data();
    juce::AudioBuffer<float> buffer (&channel, 1, static_cast<int> (signal.size()));
    return applyFilterSweeps (gestures, timing, track, buffer, cancelled);
}
