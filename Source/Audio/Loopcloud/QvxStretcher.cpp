#include "Loopcloud/QvxStretcher.h"

#include <algorithm>
#include <cmath>

using RubberBand::RubberBandStretcher;

static constexpr int largestPiece = 1024;

static constexpr auto options = RubberBandStretcher::OptionProcessRealTime | RubberBandStretcher::OptionEngineFiner
                                | RubberBandStretcher::OptionPitchHighConsistency
                                | RubberBandStretcher::OptionChannelsTogether
                                | RubberBandStretcher::OptionThreadingNever;

/** The library knows no other rates. It uses them only to choose its window. */
static std::size_t rateForWindow (double rate)
{
    return static_cast<std::size_t> (std::clamp (rate, 8000.0, 192000.0));
}

/** Keeps off the exact ratio at which speed and pitch change alike, or not at all. There the library takes a short cut that
    makes some notes up to 2 dB too quiet or too loud. */
static double timeRatioFor (double ratio, double pitchScale)
{
    constexpr auto detour = 1e-5; // half a millisecond in a minute

    const auto isShortCut = std::abs (pitchScale / ratio - 1) < detour / 2;
    return (isShortCut ? 1 + detour : 1) / ratio;
}

QvxStretcher::QvxStretcher (double sourceRate, double targetRate, double timeRatio, double semitones)
    : ratio (sourceRate * timeRatio / targetRate),
      pitchScale (std::exp2 (semitones / 12) * sourceRate / targetRate),
      stretch (rateForWindow (sourceRate), 2, options, timeRatioFor (ratio, pitchScale), pitchScale),
      startPad (static_cast<int> (stretch.getPreferredStartPad())),
      outputLatency (static_cast<int> (stretch.getStartDelay())),
      latencyInput (static_cast<int> (std::lround (outputLatency * ratio))),
      unwantedOutput (2 * static_cast<std::size_t> (outputLatency))
{
    stretch.setMaxProcessSize (largestPiece);
}

// The library asks for one pad and one delay. With these alone it still fades in, and the first beat comes out dull.
int QvxStretcher::prerollLength() const { return 2 * startPad + 2 * latencyInput + largestPiece; }

int QvxStretcher::leadIn() const { return startPad + latencyInput; }

void QvxStretcher::prime (const float* const* input, int length) { feed (input, length); }

int QvxStretcher::inputSamplesFor (int outputCount) const
{
    return static_cast<int> (std::llround (static_cast<double> (outputProduced + outputCount) * ratio) - inputConsumed);
}

void QvxStretcher::process (const float* const* input, int inputCount, float* const* output, int outputCount)
{
    feed (input, inputCount);
    inputConsumed += inputCount;
    outputProduced += outputCount;

    for (std::size_t channel = 0; channel < waiting.size(); ++channel)
    {
        auto& samples = waiting[channel];
        const auto ready = samples.begin() + std::min<std::ptrdiff_t> (outputCount, std::ssize (samples));
        const auto end = std::copy (samples.begin(), ready, output[channel]);
        std::fill (end, output[channel] + outputCount, 0.0f);
        samples.erase (samples.begin(), ready);
    }
}

void QvxStretcher::feed (const float* const* input, int count)
{
    for (int start = 0; start < count; start += largestPiece)
    {
        const float* const piece[] = { input[0] + start, input[1] + start };
        stretch.process (piece, static_cast<std::size_t> (std::min (largestPiece, count - start)), false);
        collectOutput();
    }
}

void QvxStretcher::collectOutput()
{
    const auto count = static_cast<std::size_t> (std::max (0, stretch.available()));
    const auto before = waiting[0].size();
    for (auto& samples : waiting)
        samples.resize (before + count);

    float* const ends[] = { waiting[0].data() + before, waiting[1].data() + before };
    stretch.retrieve (ends, count);

    const auto dropped = std::min (unwantedOutput, waiting[0].size());
    for (auto& samples : waiting)
        samples.erase (samples.begin(), samples.begin() + static_cast<std::ptrdiff_t> (dropped));
    unwantedOutput -= dropped;
}
