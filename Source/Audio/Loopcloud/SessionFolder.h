#pragma once

#include "Loopcloud/QvxLcSources.h"

/** In every folder of rendered tracks. It tells that the folder is complete, and the tempo and key of the session. */
inline constexpr auto loopcloudManifestName = "tarnik-loopcloud.json";

namespace QvxLcRender
{
/** Eight characters that change with the session file and with every loop that was found for it. */
juce::String renderKey (const QvxLcSession& session, const QvxLcSources& sources);

/** Name of the folder that takes the rendered tracks. */
juce::String sessionFolderName (const QvxLcSession& session, const QvxLcSources& sources);

/** Writes the manifest of a folder. */
bool writeManifest (const juce::File& folder,
                    const QvxLcSession& session,
                    int bars,
                    int trackCount,
                    const juce::StringArray& warnings);

/** Writes a track as 24-bit WAV and makes sure that all of it has reached the file. */
juce::Result writeTrack (const juce::File& file, const juce::AudioBuffer<float>& audio);
} // namespace QvxLcRender

/** A WAV file for a track that doesn't exist in the folder yet. */
juce::File uniqueWavName (const juce::File& folder, const juce::String& trackName);
