#include "App/Support/TestWorkspace.h"

#include "Genres/SectionWords.h"
#include "Support/MessageLoop.h"

#include <cstdlib>

static Dialogs recordingDialogs (juce::StringArray& warnings)
{
    Dialogs dialogs;
    dialogs.warn = [&warnings] (const juce::String& title, const juce::String& message)
    {
        if (title != "Audio output unavailable") // depends on the machine
            warnings.add (title + ": " + message);
    };
    dialogs.ask = [] (const auto&, const auto&) {};
    dialogs.askText = [] (const auto&, const auto&) {};
    dialogs.choose = [] (const auto&, const auto&) {};
    dialogs.chooseFile = [] (const auto&, const auto&) {};
    dialogs.showMenu = [] (const auto&, auto&, const auto&) {};
    dialogs.copyText = [] (const auto&) {};
    return dialogs;
}

TestWorkspace::HomeFolder::HomeFolder (const juce::File& folder)
    : before (juce::SystemStats::getEnvironmentVariable ("HOME", {}))
{
    setenv ("HOME", folder.getFullPathName().toRawUTF8(), 1);
}

TestWorkspace::HomeFolder::~HomeFolder() { setenv ("HOME", before.toRawUTF8(), 1); }

TestWorkspace::TestWorkspace (const TemporaryFolder& homeFolder, const CommandLine& commandLine)
    : home (homeFolder.folder),
      workspace (commandLine, recordingDialogs (warnings))
{
    workspace.load.patience = std::chrono::minutes (1); // on a busy computer each answer may take long
    workspace.onLoadEnded = [this] (const juce::String& failure) { loadEnd = failure; };
}

// The words for sections belong to the whole process.
TestWorkspace::~TestWorkspace() { setSectionVocabulary ({}, tarnik::Vocabulary::Electronic); }

juce::String TestWorkspace::load (const juce::StringArray& paths)
{
    workspace.view.assistant.onFilesDropped (paths);
    return waitForLoad();
}

juce::String TestWorkspace::waitForLoad()
{
    waitUntil ([this] { return loadEnd.has_value(); });
    return std::exchange (loadEnd, std::nullopt).value_or ("The load hasn't ended.");
}
