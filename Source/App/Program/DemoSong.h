#pragma once

#include "Kit/ViewRecords.h"
#include "Song/Song.h"

class QvxMainView;

// An invented song of 128 bars, so that the tour has something to point at while nothing is loaded.

/** Its sections, its tracks, and what they play bar by bar; it has no sound. */
Song demoSong();

/** Says that nothing of it is real. */
FindingRow demoMaterialNotice (int bars);

/** Three invented versions for the empty shelf. */
std::vector<VersionCardInfo> tourDemoCards (int bars);

void showDemoSong (QvxMainView& view);

/** Leaves the arrangement view as it is before the first song. */
void hideDemoSong (QvxMainView& view);
