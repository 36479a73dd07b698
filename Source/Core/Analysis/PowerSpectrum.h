#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace tarnik
{

/** The power spectrum of a signal, summed over frames of 512 or 2048 samples. */
template <std::size_t frameLength>
class PowerSpectrum
{
public:
    /** Adds the frame that starts at a position of the signal. Samples outside the signal count as 0. */
    void add (std::span<const float> signal, std::int64_t start);

    /** The power at every multiple of the sample rate divided by the frame length, from 0 up to half of the rate. */
    std::array<double, frameLength / 2> power() const;

private:
    /** Two frames are transformed at once, so every other one has to wait. */
    std::array<double, frameLength> waitingFrame {};

    bool isFrameWaiting = false;
    std::array<double, frameLength / 2> powerOfPairs {};
};

extern template class PowerSpectrum<512>;
extern template class PowerSpectrum<2048>;

} // namespace tarnik
