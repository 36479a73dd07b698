#include "Shell/DataFolder.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (DataFolder, LiesWhereTheDesktopHasItsSettings)
{
    const juce::File usual ("~/.config/Quorvex");
    EXPECT_EQ (dataFolder(), usual);
    usual.createDirectory();

    const TemporaryFolder settings;
    setenv ("XDG_CONFIG_HOME", settings.path().toRawUTF8(), 1);
    EXPECT_EQ (dataFolder(), settings.file ("Quorvex"));
    unsetenv ("XDG_CONFIG_HOME");
}
