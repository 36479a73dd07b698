#include "Projects/AbletonPaths.h"

/** A path with "/" between its parts. Where paths begin with "/", a backslash is part of a name. */
static juce::String withSlashes (const juce::String& path)
{
    return path.startsWithChar ('/') ? path : path.replaceCharacter ('\\', '/');
}

/** The drive letter with its colon; empty without one. */
static juce::String driveOf (const juce::String& path)
{
    const auto hasDrive = path.length() >= 2 && juce::CharacterFunctions::isLetter (path[0]) && path[1] == ':';
    return hasDrive ? path.substring (0, 2) : juce::String();
}

static juce::StringArray partsOf (const juce::String& path)
{
    auto parts = juce::StringArray::fromTokens (withSlashes (path), "/", {});
    parts.removeEmptyStrings (false);
    return parts;
}

juce::StringArray foldersAndFileOf (const juce::String& path)
{
    return partsOf (path.substring (driveOf (path).length()));
}

//==============================================================================
static bool areSame (const juce::String& a, const juce::String& b, bool ignoreCase)
{
    return ignoreCase ? a.equalsIgnoreCase (b) : a == b;
}

/** Whether the first two parts of a path name a disk or a computer. */
static bool isOnOtherVolume (const juce::String& path)
{
    return withSlashes (path).startsWith ("/Volumes/") || withSlashes (path).startsWith ("//");
}

juce::String relativeSamplePath (const juce::String& from, const juce::String& to, bool ignoreCase)
{
    const auto fromDrive = driveOf (from), toDrive = driveOf (to);
    const auto bothHaveDrives = fromDrive.isNotEmpty() && toDrive.isNotEmpty();
    if (bothHaveDrives && ! areSame (fromDrive, toDrive, ignoreCase))
        return to;

    const auto fromParts = partsOf (from), toParts = partsOf (to);
    auto common = bothHaveDrives ? 1 : 0;
    while (common < std::min (fromParts.size(), toParts.size())
           && areSame (fromParts[common], toParts[common], ignoreCase))
        ++common;

    if (common < (isOnOtherVolume (from) || isOnOtherVolume (to) ? 2 : 1))
        return to;

    juce::StringArray steps;
    for (int i = common; i < fromParts.size(); ++i)
        steps.add ("..");
    steps.addArray (toParts, common);
    return steps.joinIntoString ("/");
}

bool isAbsolutePath (const juce::String& path)
{
    return path.startsWithChar ('/') || path.startsWithChar ('\\') || path.substring (1, 2) == ":";
}

juce::StringArray abletonSamplePath (const juce::File& setFolder, const juce::File& sample)
{
    const auto path = relativeSamplePath (setFolder.getFullPathName(),
                                          sample.getParentDirectory().getFullPathName(),
                                          ! juce::File::areFileNamesCaseSensitive());
    if (path.isEmpty() || isAbsolutePath (path))
        return {};

    auto steps = juce::StringArray::fromTokens (path, "/", {});
    for (auto& step : steps)
        if (step == "..")
            step.clear();
    return steps;
}
