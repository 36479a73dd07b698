#include "Loopcloud/QvxLcSources.h"

#include "Intake/AudioFiles.h"

#include <algorithm>

using Match = QvxLcSources::Match;

bool isGeneratedLoopFile (const juce::File& file)
{
    const auto path = file.getFullPathName().toLowerCase();
    return path.contains ("_exported") || path.contains ("_generated_");
}

juce::String fileDigest (const juce::File& file)
{
    constexpr int bufferSize = 1 << 16; // the digest asks for 64 bytes at a time

    juce::FileInputStream stream (file);
    if (! stream.openedOk())
        return {};

    juce::BufferedInputStream buffered (stream, bufferSize);
    return juce::SHA256 (buffered).toHexString();
}

static juce::Array<juce::File> listLoops (const juce::File& folder)
{
    auto files = findFilesSkippingHidden (folder, true, audioFilePattern);
    files.removeIf (isGeneratedLoopFile);

    // The system lists a folder in any order, but a session must find the same files every time.
    std::sort (files.begin(),
               files.end(),
               [] (const auto& a, const auto& b) { return a.getFullPathName() < b.getFullPathName(); });
    return files;
}

static bool hasNameOf (const juce::File& file, const QvxLcSession::Source& source)
{
    const auto name = loopFileName (source.name);
    return file.getFileName().equalsIgnoreCase (name) || file.getFileNameWithoutExtension().equalsIgnoreCase (name);
}

QvxLcSources findLoopcloudSources (const QvxLcSession& session, const juce::File& loopFolder)
{
    const auto files = listLoops (loopFolder);

    QvxLcSources sources;
    for (const auto& source : session.sources)
    {
        std::vector<juce::File> candidates;
        std::copy_if (files.begin(),
                      files.end(),
                      std::back_inserter (candidates),
                      [&] (const auto& file) { return hasNameOf (file, source); });
        if (candidates.empty())
        {
            sources.missing.add (source.name);
            continue;
        }

        const auto isLoop = [&] (const auto& file) { return fileDigest (file) == source.hash; };
        const auto loop = std::find_if (candidates.begin(), candidates.end(), isLoop);
        const auto hashMatched = loop != candidates.end();
        sources.found.push_back ({ source.uuid,
                                   source.name,
                                   source.hash,
                                   source.bpm,
                                   hashMatched ? *loop : candidates.front(),
                                   hashMatched });
    }
    return sources;
}
