#pragma once

#include "Database/QvxLibraryDatabase.h"
#include "Planner/TemplateRecord.h"

/** One of the user's own templates. */
struct UserTemplateRecord
{
    juce::int64 id = 0;
    tarnik::TemplateRecord record; ///< name, tempo, length and sections; its key is "user:" and the id
    juce::String sourcePath; ///< the audio file that it was taken from; may be empty
    juce::String sourceName;
    juce::int64 madeAt = 0; ///< milliseconds since 1970
    juce::int64 lastUsed = 0; ///< 0 for never
    bool energyMeasured = false; ///< its energies come from audio
    juce::String genre; ///< genre key; empty for none
};

/** What a template key stands for. */
struct FoundTemplate
{
    tarnik::TemplateRecord record; ///< "techno" when the key names nothing that can be built with
    bool found = false;
};

/** The user's own templates in the library. Made wherever one is needed; without an open library it reads nothing and
    refuses every write. */
class QvxTemplateStore
{
public:
    explicit QvxTemplateStore (QvxLibraryDatabase* library);

    /** All templates, the one used or made last first. */
    std::vector<UserTemplateRecord> listTemplates() const;
    std::vector<tarnik::TemplateSection> readTemplateSections (juce::int64 id) const;

    /** The template of any key, built-in ones included. */
    FoundTemplate findTemplate (const std::string& key) const;

    /** Stores the tempo, length and sections of a record as a new template. Returns its id, or 0. */
    juce::int64 insertTemplate (const juce::String& name,
                                const tarnik::TemplateRecord& record,
                                const juce::String& sourcePath,
                                const juce::String& sourceName,
                                bool energyMeasured,
                                const juce::String& genre);

    /** Stores a copy under the name + " copy". Returns its id, or 0. */
    juce::int64 duplicateTemplate (juce::int64 id);

    /** Replaces name, tempo, length and sections. */
    bool updateTemplate (juce::int64 id, const juce::String& name, const tarnik::TemplateRecord& record);
    bool renameTemplate (juce::int64 id, const juce::String& name);
    bool setTemplateGenre (juce::int64 id, const juce::String& genre);
    bool touchTemplate (juce::int64 id); ///< it was just used
    bool deleteTemplate (juce::int64 id);

private:
    bool isOpen() const { return database != nullptr && database->isOpen(); }
    bool insertSections (juce::int64 id, const std::vector<tarnik::TemplateSection>& sections);

    template <typename... Values>
    bool changeRow (const char* sql, const Values&... values);

    QvxLibraryDatabase* const database;
};
