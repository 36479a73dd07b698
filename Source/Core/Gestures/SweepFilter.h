#pragma once

#include <array>
#include <span>

/** The filter that sweeps are heard through. It allocates nothing and may run in real time. */
namespace tarnik::gestures
{

/** A fourth-order Butterworth filter: two sections in a row, each of which splits off a low and a middle band. */
struct Butterworth4
{
    struct Section
    {
        double damping = 0; ///< the lower, the more it stresses the cutoff frequency
        double bandKept = 0; ///< share of the old band in the new one
        double bandGain = 0; ///< how fast the band follows the input, and the low end the band
        double lowGain = 0; ///< how fast the low end follows the input
    };

    Section first; ///< sees the input
    Section second; ///< gives the output
    bool highPass = false; ///< takes away the low end instead of all the rest
};

/** What the filter remembers from one sample to the next. */
struct Butterworth4State
{
    /** Band and low end of the first section, then of the second. With earlier samples in their place the filter would
        sound the same, but every move of the cutoff would click.
    */
    std::array<double, 4> bands {};
};

/** Designs a low-pass or a high-pass filter. The cutoff is a fraction of half the sample rate. */
Butterworth4 designButterworth4 (double cutoff, bool highPass);

/** The filter of a low-pass sweep. */
inline Butterworth4 makeButterworth4Kind0 (double cutoff) { return designButterworth4 (cutoff, false); }

/** The filter of a high-pass sweep. */
inline Butterworth4 makeButterworth4Kind1 (double cutoff) { return designButterworth4 (cutoff, true); }

/** Filters a block of samples in place. */
void processButterworth4 (const Butterworth4& filter, Butterworth4State& state, std::span<float> samples);

} // namespace tarnik::gestures
