#include "Shell/DataFolder.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (DataFolder, LiesWhereTheDesktopHasItsSettingsUnlessThereIsWorkInTheUsualPlace)
{
    const TemporaryFolder settings;
    const juce::File usual ("~/.config/Quorvex"), named = settings.file ("Quorvex");
    EXPECT_EQ (dataFolder(), usual);

    setenv ("XDG_CONFIG_HOME", settings.path().toRawUTF8(), 1);
    EXPECT_EQ (dataFolder(), named);

    usual.createDirectory();
    EXPECT_EQ (dataFolder(), usual);

    named.createDirectory();
    EXPECT_EQ (dataFolder(), named);
    unsetenv ("XDG_CONFIG_HOME");
}
