#include "TrackCache/TrackCacheKey.h"

#include "Basics/FilePath.h"

#include <chrono>

/** Raised whenever old entries must no longer be found. */
static constexpr int keyVersion = 3;

/** juce::File gives whole seconds: a stem that is bounced again within the same second would count as unchanged. */
static juce::int64 modificationTimeMillis (const juce::File& file)
{
    std::error_code error;
    const auto time = std::filesystem::last_write_time (standardPath (file), error);
    const auto sinceEpoch = std::chrono::file_clock::to_sys (time).time_since_epoch();
    return error ? 0 : std::chrono::floor<std::chrono::milliseconds> (sinceEpoch).count();
}

juce::String trackCacheKeyText (const juce::StringArray& paths)
{
    if (paths.isEmpty())
        return {};

    juce::String text;
    text << "v" << keyVersion << "\n" << paths.size() << "\n";
    for (const auto& path : paths)
    {
        const juce::File file (path);
        if (! file.existsAsFile())
            return {};

        text << file.getFileName() << "\t" << file.getSize() << "\t" << modificationTimeMillis (file) << "\n";
    }
    return juce::String::toHexString (text.hashCode64());
}
