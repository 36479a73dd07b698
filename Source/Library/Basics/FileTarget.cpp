#include "Basics/FileTarget.h"

#include "Basics/FilePath.h"

#if ! JUCE_WINDOWS
    #include <unistd.h>
#endif

static bool isSameOrInside (const juce::File& target, const juce::File& songFile)
{
    std::error_code error;
    return songFile == target || songFile.isAChildOf (target)
           || (target.exists() // otherwise the song's drive needn't be asked, which may keep silent
               && std::filesystem::equivalent (standardPath (songFile), standardPath (target), error));
}

juce::String findTargetProblem (const juce::File& target, const juce::StringArray& songFiles, TargetKind kind)
{
    const auto real = followLinks (target);
    const auto isOfSong = [&real] (const juce::String& path) { return isSameOrInside (real, juce::File (path)); };

    if (std::any_of (songFiles.begin(), songFiles.end(), isOfSong))
        return "it belongs to the open song";

    std::error_code error;
    const auto status = std::filesystem::status (standardPath (target), error);

    switch (status.type())
    {
        case std::filesystem::file_type::not_found: return {};
        case std::filesystem::file_type::none: return juce::String (error.message());
        case std::filesystem::file_type::regular: return isWritable (real) ? "" : "it is write-protected";
        case std::filesystem::file_type::directory: return kind == TargetKind::folder ? "" : "it is a folder";
        default: return "it is a device or a pipe, and no ordinary file";
    }
}

juce::String refusalOfTarget (const juce::File& target, const juce::StringArray& songFiles, TargetKind kind)
{
    const auto problem = findTargetProblem (target, songFiles, kind);
    return problem.isEmpty() ? problem : "Could not replace " + target.getFullPathName() + ": " + problem;
}

bool isWritable (const juce::File& fileOrFolder)
{
#if JUCE_WINDOWS
    return fileOrFolder.hasWriteAccess();
#else
    return access (fileOrFolder.getFullPathName().toRawUTF8(), W_OK) == 0;
#endif
}

juce::Result createFolderIn (const juce::File& place, const juce::File& folder)
{
    std::error_code error;

    if (folder.isAChildOf (place))
    {
        if (const auto parent = createFolderIn (place, folder.getParentDirectory()); parent.failed())
            return parent;

        std::filesystem::create_directory (standardPath (folder), error);
    }

    return error ? juce::Result::fail (juce::String (error.message())) : juce::Result::ok();
}

juce::File followLinks (const juce::File& file)
{
    constexpr int mostLinks = 40; // as many as the system itself follows

    auto real = file;
    for (int i = 0; i < mostLinks && real.isSymbolicLink(); ++i)
        real = real.getLinkedTarget();

    return real;
}
