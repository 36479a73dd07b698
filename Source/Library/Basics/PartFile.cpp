#include "Basics/PartFile.h"

#if JUCE_WINDOWS
// An open file can't be deleted there, which protects it as well as a lock.
static int lockFile (const juce::File&, bool) { return 0; }
static void unlockFile (int) {}
#else
    #include <fcntl.h>
    #include <sys/file.h>
    #include <unistd.h>

/** Returns -1 when another program, or another job of this one, has the lock. */
static int lockFile (const juce::File& file, bool create)
{
    const auto path = file.getFullPathName();
    const auto opened = open (path.toRawUTF8(), O_RDWR | O_CLOEXEC | O_NOFOLLOW | (create ? O_CREAT : 0), 0666);

    if (opened >= 0 && flock (opened, LOCK_EX | LOCK_NB) == 0)
        return opened;

    if (opened >= 0)
        close (opened);

    return -1;
}

static void unlockFile (int lock)
{
    if (lock >= 0)
        close (lock);
}
#endif

static const juce::String nameBeginning = "Quorvex-";
static const juce::String nameEnding = ".part";
static constexpr int digitCount = 12;

static bool isPartFile (const juce::File& file)
{
    const auto name = file.getFileName();
    const auto digits = name.substring (nameBeginning.length(), name.length() - nameEnding.length());
    return name.startsWith (nameBeginning) && name.endsWith (nameEnding) && digits.length() == digitCount
           && digits.containsOnly ("0123456789abcdef");
}

static void deleteLeftovers (const juce::File& folder)
{
    for (const auto& file : folder.findChildFiles (juce::File::findFiles, false, nameBeginning + "*" + nameEnding))
        if (const auto lock = isPartFile (file) ? lockFile (file, false) : -1; lock >= 0)
        {
            file.deleteFile();
            unlockFile (lock);
        }
}

static juce::File newPartFile (const juce::File& folder)
{
    deleteLeftovers (folder);
    return folder.getChildFile (nameBeginning + juce::Uuid().toString().substring (0, digitCount) + nameEnding);
}

PartFile::PartFile (const juce::File& targetFile)
    : target (targetFile),
      file (newPartFile (target.getParentDirectory())),
      lock (lockFile (file, true))
{
}

PartFile::~PartFile()
{
    file.deleteFile();
    unlockFile (lock);
}

bool PartFile::moveToTarget() const
{
    constexpr int mostTries = 5;

    // A scanner for viruses, for instance, may have the old file open for a moment.
    for (int i = 0; i < mostTries; ++i)
    {
        if (file.replaceFileIn (target))
            return true;

        juce::Thread::sleep (100);
    }

    return false;
}
