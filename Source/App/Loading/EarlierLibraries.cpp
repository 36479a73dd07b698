#include "Loading/EarlierLibraries.h"

#include "Saving/AuditionGains.h"
#include "Saving/SongSessions.h"

/** A Loopcloud session was known by the folder of its rendered files. The last one goes on as the session's. */
static void takeOverRenderedFolder (Services& services, const SongSource& source)
{
    for (const auto& folder : services.library.allStemFolders())
        if (const auto session = parseSession (folder.sessionState);
            session && session->loopcloudSession == source.loopcloudSession.getFullPathName())
        {
            copyAuditionGains (services, source, folder.folderPath, source.place());
            services.library.moveStemFolder (folder.id, session->loopcloudSession);
            return;
        }
}

static bool hasOpened (const QvxSessionState& session, juce::StringArray opened)
{
    juce::StringArray paths;

    for (int i = 0; i < session.opened.size(); ++i)
        paths.add (session.opened[i].toString());

    paths.sort (false);
    opened.sort (false);
    return paths == opened;
}

/** The files were seen from that folder. */
static void lookFromFolderOfSong (QvxSessionState& session, const SongSource& source, const juce::File& former)
{
    for (const auto* const key : { "muted", "soloed" })
        if (auto* const files = session.mixer[key].getArray())
            for (auto& file : *files)
                file = former.getChildFile (file.toString()).getRelativePathFrom (source.folder());

    session.path = source.folder().getFullPathName();
}

/** A song of several folders was known by that of its first track. */
static bool takeOverFolderOfFirstTrack (Services& services, const SongSource& source, const juce::File& former)
{
    auto& library = services.library;
    const auto place = source.place().getFullPathName();
    const auto formerId = library.stemFolderId (former.getFullPathName());
    const auto id = library.stemFolderId (place);
    const auto stored = parseSession (library.readStoredSession (id));
    const auto hasOpenedAll = [&source] (const auto& session) { return hasOpened (session, source.opened); };
    auto session = parseSession (library.readStoredSession (formerId));

    if (! session || session->marks.isArray() || ! hasOpenedAll (*session))
        return true;
    if (id != formerId && stored && std::ranges::any_of (sessionsOf (*stored, source.folder()), hasOpenedAll))
        return true; // the work has gone on here since

    lookFromFolderOfSong (*session, source, former);
    copyAuditionGains (services, source, former, source.place(), former);

    if (id != formerId && stored)
        keepOtherSelections (*stored, *session);

    if (id == 0)
        library.moveStemFolder (formerId, place);
    else if (id != formerId)
        library.hideStemFolder (formerId);

    return library.storeSessionState (library.stemFolderId (place),
                                      juce::JSON::toString (session->writeSessionState(), true));
}

void takeOverFromEarlierVersions (Services& services, const SongSource& source)
{
    if (source.loopcloudSession != juce::File())
    {
        if (services.library.stemFolderId (source.place().getFullPathName()) == 0)
            takeOverRenderedFolder (services, source);

        return;
    }

    juce::StringArray folders;

    for (const juce::File file : source.files)
        folders.addIfNotAlreadyThere (file.getParentDirectory().getFullPathName());

    if (folders.size() > 1)
        for (const auto& folder : folders)
            services.library.inTransaction ([&] { return takeOverFolderOfFirstTrack (services, source, folder); });
}
