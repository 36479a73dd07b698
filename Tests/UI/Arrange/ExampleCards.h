#pragma once

#include "Kit/ViewRecords.h"

/** The original and versions of a piece of 128 bars, as a producer would find them on the shelf. */
std::vector<VersionCardInfo> exampleCards (int count = 12);
