#include "Support/TemporaryFolder.h"

#include <JuceHeader.h>
#include <cstdlib>
#include <gtest/gtest.h>

/** A test never touches the data of the person who runs it, nor what an earlier test has left. */
class OwnHome : public testing::EmptyTestEventListener
{
    void OnTestStart (const testing::TestInfo&) override
    {
        home.emplace();
        setenv ("HOME", home->path().toRawUTF8(), 1);
    }

    void OnTestEnd (const testing::TestInfo&) override { home.reset(); }

    std::optional<TemporaryFolder> home;
};

int main (int argumentCount, char** arguments)
{
    testing::InitGoogleTest (&argumentCount, arguments);

    testing::UnitTest::GetInstance()->listeners().Append (new OwnHome);
    for (auto* variable : { "XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME" })
        unsetenv (variable);

    // JUCE treats X errors as harmless only inside an application; without a window manager the first window causes one.
    juce::JUCEApplicationBase::createInstance = []() -> juce::JUCEApplicationBase* { return nullptr; };
    juce::ScopedJuceInitialiser_GUI juceIsRunning;

    return RUN_ALL_TESTS();
}
