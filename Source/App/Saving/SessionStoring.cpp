#include "Saving/SessionStoring.h"

#include "Saving/AbsentTracks.h"
#include "Saving/OtherWindows.h"
#include "Saving/SongSessions.h"

/** Its folder may have been renamed since, and another song been put there and opened in another window. */
static juce::File presentPlace (const QvxLibraryDatabase& library, const UnstoredSession& unstored)
{
    const auto path = library.stemFolderPath (unstored.folderId);
    return path.isNotEmpty() ? juce::File (path) : unstored.place;
}

/** With the paths that the song's files have at its present place. */
static std::optional<QvxSessionState>
    readSession (const juce::String& json, const juce::File& former, const juce::File& place)
{
    const auto session = parseSession (json);
    return session && place != former ? sessionsOf (*session, place).front() : session;
}

bool storeSession (QvxLibraryDatabase& library, const UnstoredSession& unstored)
{
    const auto place = presentPlace (library, unstored);
    const auto before = readSession (unstored.before, unstored.place, place);
    auto session = readSession (unstored.session, unstored.place, place);

    if (! session)
        return true;

    auto id = library.stemFolderId (place.getFullPathName());

    if (id == 0) // it couldn't be written when the song was opened
        id = library.rememberStemFolder (place.getFullPathName());

    if (const auto stored = parseSession (library.readStoredSession (id)))
    {
        if (const auto ofSameFiles = findSameSelection (*stored, *session); ofSameFiles && before)
            keepWorkFromOtherWindows (*before, *ofSameFiles, *session);

        if (! gaveWayTo (*stored, readMarks (session->marks), session->path))
            keepAbsentTracks (*stored, unstored.tracks, *session);

        keepOtherSelections (*stored, *session);
    }

    return library.storeSessionState (id, juce::JSON::toString (session->writeSessionState(), true));
}
