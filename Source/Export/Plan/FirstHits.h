#pragma once

#include "Plan/QvxExportPlan.h"

/** Takes the fades from clips that begin with a hit out of silence, which a fade would dull. Reads their audio files. */
void keepFirstHits (QvxExportPlan& plan);
