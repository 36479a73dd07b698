#pragma once

#include <cstdint>
#include <vector>

/** Tells how samples at one rate are made from samples at another: each from those around its place, with weights that
    keep what both rates can hold and drop the rest. */
class RateKernels
{
public:
    /** How many source samples count on either side of a place. */
    static constexpr int reach = 100;

    struct Kernel
    {
        std::int64_t start; ///< the first source sample that counts; negative before the start of the source
        const float* weights; ///< of 2 * `reach` samples
    };

    RateKernels (double sourceRate, int targetRate);

    Kernel kernelFor (std::int64_t targetSample);

private:
    std::vector<float> design (double phase) const;

    const double sourceRate;
    const int targetRate;
    std::vector<std::vector<float>> kernels; ///< by the place between two source samples, made when one is needed
};
