#pragma once

#include <JuceHeader.h>

/** The magnifier that the mouse becomes where a drag scrolls and zooms. */
juce::MouseCursor makeZoomCursor();
