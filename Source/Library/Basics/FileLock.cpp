#include "Basics/FileLock.h"

#if JUCE_WINDOWS
// An open file can't be deleted there, which protects it as well.
static int openToLock (const juce::File&) { return 0; }
FileLock::State FileLock::tryToLock() const { return State::held; }
FileLock::~FileLock() = default;
#else
    #include <fcntl.h>
    #include <sys/file.h>
    #include <unistd.h>

static int openToLock (const juce::File& file)
{
    constexpr int flags = O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK;

    // Network drives lock only what can be written, and folders can only be opened to be read.
    const auto path = file.getFullPathName();
    return open (path.toRawUTF8(), flags | (file.isDirectory() ? O_RDONLY : O_RDWR));
}

FileLock::State FileLock::tryToLock() const
{
    if (descriptor >= 0 && flock (descriptor, LOCK_EX | LOCK_NB) == 0)
        return State::held;

    return descriptor >= 0 && errno == EWOULDBLOCK ? State::taken : State::unknown;
}

FileLock::~FileLock()
{
    if (descriptor >= 0)
        close (descriptor);
}
#endif

FileLock::FileLock (const juce::File& fileOrFolder)
    : descriptor (openToLock (fileOrFolder)),
      state (tryToLock())
{
}

bool isLeftover (const juce::File& unfinished)
{
    const auto hourAgo = juce::Time::getCurrentTime() - juce::RelativeTime::hours (1);
    return unfinished.getLastModificationTime() < hourAgo && FileLock (unfinished).isHeld();
}
