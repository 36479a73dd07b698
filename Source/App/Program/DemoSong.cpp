#include "Program/DemoSong.h"

#include "Frame/QvxMainView.h"

void showDemoSong (QvxMainView& view) { view.arrangeView.setSongLoaded (true); }
