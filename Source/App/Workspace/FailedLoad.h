#pragma once

#include "Loading/StemLoad.h"

class Workspace;

/** Ends a load or an analysis that opens no song: keeps what is of use, and returns the sentence that the user was told. */
juce::String showFailedLoad (Workspace& workspace, FinishedLoad load);
