#include "Support/TemporaryFolder.h"

#include <cstdlib>

static juce::File makeFolder()
{
    std::string pattern = "/tmp/quorvex-test-XXXXXX";
    return juce::File (juce::String (mkdtemp (pattern.data())));
}

TemporaryFolder::TemporaryFolder()
    : folder (makeFolder())
{
}

TemporaryFolder::~TemporaryFolder() { folder.deleteRecursively(); }
