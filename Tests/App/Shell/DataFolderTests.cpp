#include "Shell/DataFolder.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (DataFolder, LiesWhereTheDesktopHasItsSettingsUnlessEarlierWorkLiesElsewhere)
{
    const juce::File usual ("~/.config/Quorvex");
    EXPECT_EQ (dataFolder(), usual);

    const TemporaryFolder settings;
    const auto named = settings.file ("Quorvex"), ofAnotherProgram = settings.file ("player.conf");
    setenv ("XDG_CONFIG_HOME", settings.path().toRawUTF8(), 1);
    ofAnotherProgram.create();
    EXPECT_EQ (dataFolder(), named);

    usual.createDirectory();
    EXPECT_EQ (dataFolder(), usual);

    ofAnotherProgram.deleteFile();
    EXPECT_EQ (dataFolder(), named) << "a place for this run alone";

    ofAnotherProgram.create();
    named.createDirectory();
    EXPECT_EQ (dataFolder(), named);
    unsetenv ("XDG_CONFIG_HOME");
}
