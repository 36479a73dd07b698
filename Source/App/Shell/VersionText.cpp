#include "Shell/VersionText.h"

#include <SourceRevision.h>

juce::String applicationVersion() { return JUCE_APPLICATION_VERSION_STRING; }

juce::String sourceRevision() { return SOURCE_REVISION; }
juce::String sourceDate() { return SOURCE_DATE; }

juce::String versionText() { return applicationVersion() + " (" + sourceRevision() + ", " + sourceDate() + ")"; }
