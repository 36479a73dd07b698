#include "Kit/Rounding.h"

#include <algorithm>
#include <cmath>
#include <limits>

static int withinInt (double wholeNumber)
{
    using Limits = std::numeric_limits<int>;
    return static_cast<int> (std::clamp<double> (wholeNumber, Limits::min(), Limits::max()));
}

int roundAwayFromZero (double value) { return withinInt (std::round (value)); }
int roundToEven (double value) { return withinInt (std::nearbyint (value)); }
