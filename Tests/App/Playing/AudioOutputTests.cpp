#include "App/Support/SubjectsTest.h"
#include "Playing/AudioOutput.h"
#include "Support/CapturedLog.h"

class AudioOutputTests : public SubjectsTest
{
};

TEST_F (AudioOutputTests, SettingsThatNestTooDeeplyEndNoProgram)
{
    services.dialogs.warn = [] (const auto&, const auto&) {};
    writeSetting (*services.settings, "audioDeviceState", juce::String::repeatedString ("<a>", 200000));

    const CapturedLog log;
    AudioOutput output (services);
    output.openDevice();
    EXPECT_TRUE (log.lines.joinIntoString ("\n").contains ("Audio | "));
}
