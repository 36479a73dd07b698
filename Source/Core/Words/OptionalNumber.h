#pragma once

namespace tarnik
{

/** A measured value that may be missing. */
struct OptionalNumber
{
    bool has = false; ///< there is a value
    double value = 0;
};

} // namespace tarnik
