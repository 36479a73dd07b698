#pragma once

#include <JuceHeader.h>

/** The folder that holds everything Quorvex keeps for this user: settings, log, library and caches. It may not exist yet.
    The layers below the application get their folders handed in. */
juce::File dataFolder();
