#pragma once

#include <array>
#include <cstdint>
#include <rubberband/RubberBandStretcher.h>
#include <vector>

/** Changes speed, pitch and sample rate of a stereo signal that is handed in piece by piece. What comes out begins exactly
    at a chosen place of the signal, once the stretcher has been primed with what surrounds that place. */
class QvxStretcher
{
public:
    /** @param timeRatio how many times faster the signal plays
        @param semitones how much higher it sounds
    */
    QvxStretcher (double sourceRate, double targetRate, double timeRatio, double semitones);

    /** How many samples `prime` needs. */
    int prerollLength() const;

    /** How far before the chosen place these samples begin. */
    int leadIn() const;

    void prime (const float* const* input, int length);

    /** How many samples of the signal the next piece of output takes. */
    int inputSamplesFor (int outputCount) const;

    void process (const float* const* input, int inputCount, float* const* output, int outputCount);

private:
    void feed (const float* const* input, int count);
    void collectOutput();

    const double ratio; ///< samples of the signal for each sample of output
    const double pitchScale; ///< how many times higher it sounds, the change of the sample rate included
    RubberBand::RubberBandStretcher stretch;
    const int startPad; ///< silence that the library wants before a signal
    const int outputLatency; ///< output that comes before the signal's first sample
    const int latencyInput; ///< the same, in samples of the signal
    std::int64_t inputConsumed = 0; ///< without the priming
    std::int64_t outputProduced = 0;
    std::size_t unwantedOutput; ///< samples still to come that lie before the chosen place
    std::array<std::vector<float>, 2> waiting; ///< finished output of either channel that nobody has asked for yet
};
