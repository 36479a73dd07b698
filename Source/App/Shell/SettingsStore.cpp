#include "Shell/SettingsStore.h"

#include "Basics/FileReplacement.h"

static juce::File settingsFile (const juce::File& folder) { return folder.getChildFile ("settings.json"); }

static void writeSettings (const juce::File& folder, const juce::var& settings)
{
    replaceFileWithText (settingsFile (folder), juce::JSON::toString (settings));
}

static void setAside (const juce::File& file)
{
    const auto name = file.getFileName() + ".kaputt-" + juce::String (juce::Time::currentTimeMillis());
    const auto newFile = file.getSiblingFile (name).getNonexistentSibling();
    juce::Logger::writeToLog ("Settings | unreadable " + file.getFileName()
                              + (file.moveFileTo (newFile) ? " set aside as " + newFile.getFileName()
                                                           : juce::String (" could not be set aside")));
}

const std::vector<SettingDefault>& settingsDefaults()
{
    static const std::vector<SettingDefault> defaults {
        { "uiScaleFactor", 1.0 },
        { "previewVolumeDb", 0.0 },
        { "clickEnabled", false },
        { "audioDeviceState", "" },
        { "windowState", "" },
        { "uiLanguage", "auto" },
        { "sectionVocabulary", "electronic" },
        { "arrangementTemplate", "techno" },
        { "templateNumbersShown", true },
        { "tooltipsEnabled", true },
        { "reopenLastSession", true },
        { "trackSortOrder", "name" },
        { "trackHeadWidth", 312 },
        { "sideDockWidth", 356 },
        { "sideDockCollapsed", false },
        { "energyStripCollapsed", false },
        { "findingsStripCollapsed", false },
        { "trackCacheEnabled", true },
        { "trackCacheLimitGb", 8 },
        { "tourSeen", false },
    };
    return defaults;
}

juce::var readSettings (const juce::File& folder)
{
    const auto file = settingsFile (folder);
    if (file.exists())
    {
        const auto settings = juce::JSON::parse (file.loadFileAsString());
        if (settings.getDynamicObject() != nullptr)
            return settings;

        setAside (file);
    }
    return new juce::DynamicObject();
}

juce::var readSetting (const juce::File& folder, const juce::Identifier& key)
{
    const auto settings = readSettings (folder);
    if (settings.hasProperty (key))
        return settings[key];

    for (const auto& setting : settingsDefaults())
        if (setting.key == key)
            return setting.value;

    return {};
}

void writeSetting (SettingsStore& store, const juce::Identifier& key, const juce::var& value)
{
    const auto settings = readSettings (store.folder);
    settings.getDynamicObject()->setProperty (key, value);
    ++store.writeCount;
    writeSettings (store.folder, settings);
}

void addMissingSettings (const juce::File& folder)
{
    const auto settings = readSettings (folder);
    auto added = 0;
    for (const auto& [key, value] : settingsDefaults())
    {
        if (settings.hasProperty (key))
            continue;

        settings.getDynamicObject()->setProperty (key, value);
        ++added;
    }
    if (added == 0)
        return;

    writeSettings (folder, settings);
    juce::Logger::writeToLog ("Settings | " + juce::String (added) + " missing key(s) filled in with their default");
}

juce::String readLoopcloudFolder (const juce::File& folder)
{
    return readSetting (folder, "loopcloudFolder").toString();
}

bool readTrackCacheEnabled (const juce::File& folder) { return readSetting (folder, "trackCacheEnabled"); }

const std::vector<int>& trackCacheLimitChoices()
{
    static const std::vector<int> choices { 2, 4, 8, 16, 32 };
    return choices;
}

juce::StringArray trackCacheLimitLabels()
{
    juce::StringArray labels;
    for (const auto choice : trackCacheLimitChoices())
        labels.add (juce::String (choice) + " GB");

    return labels;
}

juce::int64 trackCacheLimitBytes (const juce::File& folder)
{
    const int stored = readSetting (folder, "trackCacheLimitGb");
    auto limit = trackCacheLimitChoices().front();
    for (const auto choice : trackCacheLimitChoices())
        if (stored >= choice)
            limit = choice;

    return (juce::int64) limit << 30;
}
