#include "Saving/AbsentTracks.h"

void keepAbsentTracks (const QvxSessionState& stored, const Song& song, QvxSessionState& session)
{
    const auto keys = activeTrackKeys (song);
    juce::StringArray names, files;

    for (int track = 0; track < keys.size(); ++track)
    {
        names.add (gestureTrackKey (keys, track));
        files.add (activeTrackFile (song, (std::size_t) track));
    }

    auto* const roles = session.corrections["roles"].getDynamicObject();
    const auto* const storedRoles = stored.corrections["roles"].getDynamicObject();

    if (roles != nullptr && storedRoles != nullptr)
        for (const auto& [name, role] : storedRoles->getProperties())
            if (! names.contains (name.toString()))
                roles->setProperty (name, role);

    auto* const muted = session.mixer["muted"].getArray();
    const auto* const storedMuted = stored.mixer["muted"].getArray();

    if (muted != nullptr && storedMuted != nullptr)
        for (const auto& file : *storedMuted)
            if (! files.contains (file.toString()))
                muted->add (file);
}
