#pragma once

#include "Support/TemporaryFolder.h"
#include "Workspace/Workspace.h"

/** The whole program behind its window, on the data of a person who exists for one test. Its dialogs ask nobody: they keep
    what was said. */
class TestWorkspace
{
public:
    /** Starts it with what earlier starts have left in the person's folder. */
    explicit TestWorkspace (const TemporaryFolder& homeFolder, const CommandLine& commandLine = {});
    ~TestWorkspace();

    /** Drops files or folders onto the window and waits until the song is open. Returns why it isn't; empty when it is. */
    juce::String load (const juce::StringArray& paths);

    /** Waits for a load that was begun in another way. */
    juce::String waitForLoad();

    juce::StringArray warnings; ///< what the program told

private:
    /** The program finds its data through the home folder. */
    class HomeFolder
    {
    public:
        explicit HomeFolder (const juce::File& folder);
        ~HomeFolder();

    private:
        const juce::String before;
    };

    const HomeFolder home;
    std::optional<juce::String> loadEnd; ///< how the last load ended

public:
    Workspace workspace;
};
