#include "Shell/VersionText.h"

#ifndef QUORVEX_REVISION
    #define QUORVEX_REVISION "3bd986d"
#endif
#ifndef QUORVEX_BUILD_DATE
    #define QUORVEX_BUILD_DATE "2026-12-20"
#endif

juce::String applicationVersion() { return JUCE_APPLICATION_VERSION_STRING; }

juce::String sourceRevision() { return QUORVEX_REVISION; }
juce::String buildDate() { return QUORVEX_BUILD_DATE; }

juce::String versionText() { return applicationVersion() + " (" + sourceRevision() + ", " + buildDate() + ")"; }
