#include "Basics/SystemOpener.h"

#if JUCE_LINUX || JUCE_BSD
    #include <spawn.h>
    #include <sys/wait.h>
    #include <thread>

static bool startOpener (const juce::String& fileOrAddress)
{
    // The text is one argument of the program. A shell would run the commands that a folder's name can hold.
    std::string program = "xdg-open";
    auto argument = fileOrAddress.toStdString();
    char* const arguments[] = { program.data(), argument.data(), nullptr };

    // In a session of its own, what was opened stays when the terminal that started Quorvex is closed.
    posix_spawnattr_t ownSession;
    posix_spawnattr_init (&ownSession);
    posix_spawnattr_setflags (&ownSession, POSIX_SPAWN_SETSID);

    pid_t process = 0;
    const auto error = posix_spawnp (&process, program.c_str(), nullptr, &ownSession, arguments, environ);
    posix_spawnattr_destroy (&ownSession);
    if (error != 0)
        return false;

    // The system keeps a finished process until somebody has waited for it, and it may run as long as a browser.
    std::thread ([process] { waitpid (process, nullptr, 0); }).detach();
    return true;
}
#else
static bool startOpener (const juce::String& fileOrAddress) { return juce::Process::openDocument (fileOrAddress, {}); }
#endif

std::function<bool (const juce::String&)> systemOpener = startOpener;

bool openWithSystem (const juce::String& fileOrAddress) { return systemOpener (fileOrAddress); }

bool showInFileManager (const juce::File& file)
{
    return openWithSystem ((file.isDirectory() ? file : file.getParentDirectory()).getFullPathName());
}
