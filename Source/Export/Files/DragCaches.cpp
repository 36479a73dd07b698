#include "Files/DragCaches.h"

juce::File removeStalePartFiles (const juce::File& target)
{
    const auto beginning = target.getFileName() + ".";
    const auto someTimeAgo = juce::Time::getCurrentTime() - juce::RelativeTime::minutes (10);

    for (const auto& file : target.getParentDirectory().findChildFiles (juce::File::findFiles, false))
        if (file.getFileName().startsWith (beginning) && file.getFileName().endsWith ("part")
            && file.getLastModificationTime() < someTimeAgo)
            file.deleteFile();

    return target.getSiblingFile (beginning + juce::Uuid().toString().substring (0, 12) + ".part");
}

bool commitPartFile (const juce::File& partFile, const juce::File& target)
{
    return partFile.existsAsFile() && partFile.replaceFileIn (target);
}

//==============================================================================
namespace
{
struct RenderFolder
{
    juce::File folder;
    juce::Time newest; ///< when anything in it changed last
    juce::int64 size = 0;
};
} // namespace

static RenderFolder measured (const juce::File& folder)
{
    RenderFolder result { folder, folder.getLastModificationTime() };
    for (const auto& entry :
         juce::RangedDirectoryIterator (folder, true, "*", juce::File::findFiles, juce::File::FollowSymlinks::no))
    {
        result.newest = std::max (result.newest, entry.getModificationTime());
        result.size += entry.getFileSize();
    }
    return result;
}

int sweepDragCache (const juce::File& folder, juce::RelativeTime maximumAge, juce::int64 budget, const juce::File& keep)
{
    if (! folder.isDirectory())
        return 0;

    const auto oldest = juce::Time::getCurrentTime() - maximumAge;
    const auto isTooOld = [&] (juce::Time time) { return maximumAge.inMilliseconds() <= 0 || time < oldest; };

    int deleted = 0;
    for (const auto& file : folder.findChildFiles (juce::File::findFiles, false, "drag-*.wav"))
        if (isTooOld (file.getLastModificationTime()) && file.deleteFile())
            ++deleted;

    const auto remove = [&] (const RenderFolder& render)
    {
        const auto isGone = render.folder != keep && render.folder.deleteRecursively();
        deleted += isGone ? 1 : 0;
        return isGone;
    };

    std::vector<RenderFolder> renders;
    juce::int64 total = 0;
    for (const auto& child : folder.findChildFiles (juce::File::findDirectories, false, "drag-*"))
    {
        const auto render = measured (child);
        if (isTooOld (render.newest) && remove (render))
            continue;

        renders.push_back (render);
        total += render.size;
    }

    std::stable_sort (renders.begin(),
                      renders.end(),
                      [] (const auto& a, const auto& b) { return a.newest < b.newest; });
    for (const auto& render : renders)
        if (total > budget && remove (render))
            total -= render.size;

    return deleted;
}

void pruneMidiDragCache (const juce::File& folder, double hours)
{
    if (! folder.isDirectory())
        return;

    const auto now = juce::Time::getCurrentTime();
    for (const auto& file : folder.findChildFiles (juce::File::findFiles, false, "*.mid"))
        if ((now - file.getLastModificationTime()).inHours() > hours)
            file.deleteFile();
}
