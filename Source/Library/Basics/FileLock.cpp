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
    // Network drives lock only what can be written.
    return open (file.getFullPathName().toRawUTF8(), O_RDWR | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK);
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

FileLock::FileLock (const juce::File& file)
    : descriptor (openToLock (file)),
      state (tryToLock())
{
}

bool isLeftover (const juce::File& unfinished)
{
    const auto hourAgo = juce::Time::getCurrentTime() - juce::RelativeTime::hours (1);
    return unfinished.getLastModificationTime() < hourAgo && FileLock (unfinished).isHeld();
}
