#pragma once

#include "Shell/Services.h"

// How large everything is drawn.

/** The stored factor, 1 without settings. */
double readInterfaceScale (const Services& services);

/** Draws everything at this scale from now on. */
void applyInterfaceScale (double factor);

void saveInterfaceScale (Services& services, double factor);

/** The entry of the header's menu that comes nearest to a factor. */
int scaleIndexForFactor (double factor);
