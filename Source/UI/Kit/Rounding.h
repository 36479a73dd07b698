#pragma once

// Two ways to the nearest whole number. They differ only at halves, and each picture keeps to one of them, so that lines
// which belong together meet on the same pixel. Numbers beyond an int's range end at its limits.

/** Halves go away from zero: visible range, section ruler, playhead and track overlay. */
int roundAwayFromZero (double value);

/** Halves go to the even neighbour: track rows, strips and the import assistant. */
int roundToEven (double value);
