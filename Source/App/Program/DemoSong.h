#pragma once

#include "Shell/Services.h"

class QvxMainView;

/** Shows the demo arrangement behind the tour, and takes it away again. */
void showDemoSong (QvxMainView& view);
