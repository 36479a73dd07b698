#include "Basics/FileLock.h"

#if JUCE_WINDOWS
// An open file can't be deleted there, which protects it as well.
static int lockFile (const juce::File&) { return 0; }
static void unlockFile (int) {}
#else
    #include <fcntl.h>
    #include <sys/file.h>
    #include <unistd.h>

static int lockFile (const juce::File& file)
{
    const auto path = file.getFullPathName();
    const auto opened = open (path.toRawUTF8(), O_RDONLY | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK);

    if (opened >= 0 && flock (opened, LOCK_EX | LOCK_NB) == 0)
        return opened;

    if (opened >= 0)
        close (opened);

    return -1;
}

static void unlockFile (int descriptor)
{
    if (descriptor >= 0)
        close (descriptor);
}
#endif

FileLock::FileLock (const juce::File& fileOrFolder)
    : descriptor (lockFile (fileOrFolder))
{
}

FileLock::~FileLock() { unlockFile (descriptor); }

bool FileLock::isHeld() const { return descriptor >= 0; }
