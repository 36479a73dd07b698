#pragma once

#include "Loading/StemLoad.h"

class Workspace;

/** Takes a load that has ended: the song becomes the open one, or a sentence says why it doesn't. */
void onLoadFinished (Workspace& workspace, FinishedLoad load);

/** Puts a load with audio into the song: all that belongs to the song before goes at once. */
void takeSongOver (Workspace& workspace, FinishedLoad& load);
