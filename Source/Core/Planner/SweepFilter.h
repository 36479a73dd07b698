#pragma once

#include <span>

/** The filter that sweeps are heard through. It allocates nothing and may run in real time. */
namespace tarnik::gestures
{

/** A fourth-order Butterworth filter: two sections in a row, of which the first carries the gain. */
struct Butterworth4
{
    /** y[n] = b0 x[n] + b1 x[n-1] + b2 x[n-2] - a1 y[n-1] - a2 y[n-2] */
    struct Section
    {
        double b0 = 1, b1 = 0, b2 = 0, a1 = 0, a2 = 0;
    };

    Section first; ///< the section that sees the input
    Section second; ///< the section that gives the output
};

/** What the filter remembers from one sample to the next. It stays valid when the coefficients change. */
struct Butterworth4State
{
    double first1 = 0, first2 = 0; ///< delayed values of the first section
    double second1 = 0, second2 = 0; ///< delayed values of the second section
};

/** Designs a low-pass or a high-pass filter. The cutoff is a fraction of half the sample rate. */
Butterworth4 designButterworth4 (double cutoff, bool highPass);

/** The filter of a low-pass sweep. */
inline Butterworth4 makeButterworth4Kind0 (double cutoff) { return designButterworth4 (cutoff, false); }

/** The filter of a high-pass sweep. */
inline Butterworth4 makeButterworth4Kind1 (double cutoff) { return designButterworth4 (cutoff, true); }

/** Filters one sample. */
inline double processButterworth4 (const Butterworth4& filter, Butterworth4State& state, double x)
{
    const auto& [first, second] = filter;

    const auto middle = first.b0 * x + state.first1;
    state.first1 = (first.b1 * x + state.first2) - first.a1 * middle;
    state.first2 = first.b2 * x - first.a2 * middle;

    const auto y = second.b0 * middle + state.second1;
    state.second1 = (second.b1 * middle + state.second2) - second.a1 * y;
    state.second2 = second.b2 * middle - second.a2 * y;
    return y;
}

/** Filters a block of samples in place. Silence costs no more time than sound. */
void processButterworth4 (const Butterworth4& filter, Butterworth4State& state, std::span<float> samples);

} // namespace tarnik::gestures
