#include "Analysis/PowerSpectrum.h"

#include <cmath>
#include <complex>
#include <numbers>

namespace tarnik
{

namespace
{

/** Fades a frame in and out, so that its ends don't sound like a click. */
template <std::size_t frameLength>
std::array<double, frameLength> hannWindow()
{
    std::array<double, frameLength> window;

    for (std::size_t i = 0; i < frameLength; ++i)
        window[i] = 0.5 - 0.5 * std::cos (2 * std::numbers::pi * static_cast<double> (i) / (frameLength - 1));

    return window;
}

/** For every index the one with its bits in reverse: the order that the transform starts from. */
template <std::size_t frameLength>
struct ReversedIndices : std::array<std::size_t, frameLength>
{
    ReversedIndices()
    {
        (*this)[0] = 0;

        for (std::size_t i = 1; i < frameLength; ++i)
            (*this)[i] = (*this)[i / 2] / 2 + (i % 2) * (frameLength / 2);
    }
};

/** Points on the lower half of the unit circle, from 1 on. */
template <std::size_t count>
struct Rotations
{
    std::array<double, count> real;
    std::array<double, count> imaginary;

    Rotations()
    {
        const auto step = std::polar (1.0, -std::numbers::pi / count);
        std::complex rotation = 1.0;

        for (std::size_t i = 0; i < count; ++i, rotation *= step)
        {
            real[i] = rotation.real();
            imaginary[i] = rotation.imag();
        }
    }
};

/** Two frames as one complex signal. */
template <std::size_t frameLength>
struct FramePair
{
    std::array<double, frameLength> real {};
    std::array<double, frameLength> imaginary {};
};

/** Joins neighbouring spectra of a length to ones of double the length, and so on until one is left. All lengths are
    known to the compiler, so that it can compute several numbers at once.
*/
template <std::size_t length, std::size_t frameLength>
void joinSpectra (FramePair<frameLength>& spectra)
{
    static const Rotations<length> rotations;
    auto& [real, imaginary] = spectra;

    for (std::size_t start = 0; start < frameLength; start += 2 * length)
    {
        for (std::size_t i = 0; i < length; ++i)
        {
            const auto even = start + i;
            const auto odd = even + length;
            const auto turnedReal = rotations.real[i] * real[odd] - rotations.imaginary[i] * imaginary[odd];
            const auto turnedImaginary = rotations.real[i] * imaginary[odd] + rotations.imaginary[i] * real[odd];

            real[odd] = real[even] - turnedReal;
            imaginary[odd] = imaginary[even] - turnedImaginary;
            real[even] += turnedReal;
            imaginary[even] += turnedImaginary;
        }
    }

    if constexpr (2 * length < frameLength)
        joinSpectra<2 * length> (spectra);
}

template <std::size_t frameLength>
void addPower (FramePair<frameLength> frames, std::array<double, frameLength / 2>& power)
{
    joinSpectra<1> (frames);

    const auto powerAt = [&] (std::size_t i)
    { return frames.real[i] * frames.real[i] + frames.imaginary[i] * frames.imaginary[i]; };

    // Each half of the spectrum mixes the two frames, but both halves together hold the power of both frames.
    for (std::size_t i = 0; i < power.size(); ++i)
        power[i] += (powerAt (i) + powerAt ((frameLength - i) % frameLength)) / 2;
}

} // namespace

template <std::size_t frameLength>
void PowerSpectrum<frameLength>::add (std::span<const float> signal, std::int64_t start)
{
    static const auto window = hannWindow<frameLength>();
    static const ReversedIndices<frameLength> positions;

    std::array<double, frameLength> frame;
    const auto signalEnd = static_cast<std::int64_t> (signal.size());

    for (std::size_t i = 0; i < frameLength; ++i)
    {
        const auto index = start + static_cast<std::int64_t> (i);
        const auto isInside = index >= 0 && index < signalEnd;
        frame[positions[i]] = isInside ? window[i] * signal[static_cast<std::size_t> (index)] : 0.0;
    }

    if (isFrameWaiting)
        addPower<frameLength> ({ waitingFrame, frame }, powerOfPairs);
    else
        waitingFrame = frame;

    isFrameWaiting = ! isFrameWaiting;
}

template <std::size_t frameLength>
std::array<double, frameLength / 2> PowerSpectrum<frameLength>::power() const
{
    auto power = powerOfPairs;

    if (isFrameWaiting)
        addPower<frameLength> ({ waitingFrame, {} }, power);

    return power;
}

template class PowerSpectrum<512>;
template class PowerSpectrum<2048>;

} // namespace tarnik
