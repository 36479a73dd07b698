#pragma once

#include <string>
#include <vector>

class Workspace;

// What a user sees of the open song, and does with it.

/** Everything that two shelves could be told apart by, one card a line. */
std::vector<std::string> shelfOf (const Workspace& workspace);

/** How the tracks are set, one a line, in the order of the rows. */
std::vector<std::string> mixerOf (const Workspace& workspace);

/** Switches off the filter sweeps of the first track that has any. */
void switchSweepOff (Workspace& workspace);

/** Moves the first boundary that can give way by four bars. */
void moveBoundary (Workspace& workspace);
