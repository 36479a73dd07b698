#include "Loopcloud/QvxLcSources.h"

#include "Intake/AudioFileBytes.h"
#include "Intake/AudioFiles.h"

#include <algorithm>
#include <unordered_map>

using Match = QvxLcSources::Match;

/** Whether Loopcloud itself made a file from a loop, which is then not the loop. */
static bool isGeneratedLoopFile (const juce::File& file)
{
    const auto path = file.getFullPathName().toLowerCase();
    return path.contains ("_exported") || path.contains ("_generated_");
}

juce::String fileDigest (const juce::File& file)
{
    AudioFileBytes bytes (file);
    return bytes.isOpen() ? juce::SHA256 (bytes).toHexString() : juce::String();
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

/** Files by upper-case name, each with and without its extension. */
using FilesByName = std::unordered_map<juce::String, std::vector<juce::File>>;

static FilesByName listByName (const juce::File& folder)
{
    FilesByName files;
    for (const auto& file : listLoops (folder))
        for (const auto& name : { file.getFileName(), file.getFileNameWithoutExtension() })
            files[name.toUpperCase()].push_back (file);

    return files;
}

QvxLcSources findLoopcloudSources (const QvxLcSession& session, const juce::File& loopFolder, const CancelFlag& cancel)
{
    auto files = listByName (loopFolder);

    QvxLcSources sources;
    for (const auto& source : session.sources)
    {
        const auto& candidates = files[loopFileName (source.name).toUpperCase()];
        if (candidates.empty())
        {
            sources.missing.add (source.name);
            continue;
        }

        const auto isLoop = [&] (const auto& file) { return ! isRaised (cancel) && fileDigest (file) == source.hash; };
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
