#include "Templates/QvxTemplateStore.h"

#include "Planner/GenreTemplates.h"
#include "Templates/ShapeWords.h"
#include "Templates/TemplateKeys.h"
#include "Words/SectionLabels.h"

static void logChange (const juce::String& what, bool changed)
{
    juce::Logger::writeToLog ("Templates | " + what + (changed ? " | ok" : " | no row changed"));
}

QvxTemplateStore::QvxTemplateStore (QvxLibraryDatabase* library)
    : database (library)
{
}

std::vector<UserTemplateRecord> QvxTemplateStore::listTemplates() const
{
    std::vector<UserTemplateRecord> templates;
    if (! isOpen())
        return templates;

    const auto rows = prepareStatement (database->handle(),
                                        "SELECT id, name, bpm, bars_total, source_path, source_name, made_at, "
                                        "last_used, energy_measured, genre FROM templates "
                                        "ORDER BY COALESCE(last_used, made_at) DESC, id DESC");
    while (nextRow (rows))
    {
        const auto id = columnInteger (rows, 0);
        templates.push_back ({ .id = id,
                               .record = { .key = userTemplateKey (id),
                                           .name = columnText (rows, 1).toStdString(),
                                           .tempo = columnNumber (rows, 2),
                                           .trackCount = 1,
                                           .totalBars = static_cast<int> (columnInteger (rows, 3)),
                                           .sections = readTemplateSections (id) },
                               .sourcePath = columnText (rows, 4),
                               .sourceName = columnText (rows, 5),
                               .madeAt = columnInteger (rows, 6),
                               .lastUsed = columnInteger (rows, 7),
                               .energyMeasured = columnInteger (rows, 8) != 0,
                               .genre = columnText (rows, 9) });
    }
    return templates;
}

std::vector<tarnik::TemplateSection> QvxTemplateStore::readTemplateSections (juce::int64 id) const
{
    std::vector<tarnik::TemplateSection> sections;
    if (! isOpen())
        return sections;

    const auto rows = prepareStatement (database->handle(),
                                        "SELECT name, bars, energy, shape, shape_measured FROM template_sections "
                                        "WHERE template_id = ?1 ORDER BY position",
                                        id);
    while (nextRow (rows))
        sections.push_back ({ .key = columnText (rows, 0).toStdString(),
                              .bars = static_cast<int> (columnInteger (rows, 1)),
                              .energy = columnNumber (rows, 2),
                              .shape = shapeOfWord (columnText (rows, 3)),
                              .measured = columnInteger (rows, 4) != 0 });
    return sections;
}

FoundTemplate QvxTemplateStore::findTemplate (const std::string& key) const
{
    if (! isUserTemplateKey (key))
        return { tarnik::builtInTemplateByKey (key), true };

    const auto id = userTemplateId (key);
    for (auto& stored : listTemplates())
        if (stored.id == id && id > 0 && ! stored.record.sections.empty())
            return { std::move (stored.record), true };

    return { tarnik::builtInTemplateByKey ("techno"), false };
}

juce::int64 QvxTemplateStore::insertTemplate (const juce::String& name,
                                              const tarnik::TemplateRecord& record,
                                              const juce::String& sourcePath,
                                              const juce::String& sourceName,
                                              bool energyMeasured,
                                              const juce::String& genre)
{
    if (! isOpen() || name.isEmpty())
        return 0;

    juce::int64 id = 0;
    const auto store = [&]
    {
        if (! database->write ("INSERT INTO templates (name, bpm, bars_total, source_path, source_name, made_at, "
                               "energy_measured, genre) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)",
                               name,
                               record.tempo,
                               record.totalBars,
                               sourcePath,
                               sourceName,
                               juce::Time::currentTimeMillis(),
                               energyMeasured,
                               genre))
            return false;

        id = sqlite3_last_insert_rowid (database->handle());
        return insertSections (id, record.sections);
    };
    return database->inTransaction (store) ? id : 0;
}

juce::int64 QvxTemplateStore::duplicateTemplate (juce::int64 id)
{
    for (const auto& original : listTemplates())
        if (original.id == id && id > 0)
            return insertTemplate (juce::String (original.record.name) + " copy",
                                   original.record,
                                   original.sourcePath,
                                   original.sourceName,
                                   original.energyMeasured,
                                   original.genre);
    return 0;
}

bool QvxTemplateStore::updateTemplate (juce::int64 id, const juce::String& name, const tarnik::TemplateRecord& record)
{
    if (! isOpen() || id < 1 || name.isEmpty())
        return false;

    return database->inTransaction (
        [&]
        {
            return database->write ("UPDATE templates SET name = ?1, bpm = ?2, bars_total = ?3 WHERE id = ?4",
                                    name,
                                    record.tempo,
                                    record.totalBars,
                                    id)
                   && database->write ("DELETE FROM template_sections WHERE template_id = ?1", id)
                   && insertSections (id, record.sections);
        });
}

bool QvxTemplateStore::insertSections (juce::int64 id, const std::vector<tarnik::TemplateSection>& sections)
{
    int position = 0;
    for (const auto& section : sections)
        if (! database->write ("INSERT INTO template_sections (template_id, position, name, bars, energy, shape, "
                               "shape_measured) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7)",
                               id,
                               position++,
                               juce::String (tarnik::sectionKeyForWord (section.key).value_or (section.key)),
                               section.bars,
                               section.energy,
                               shapeWord (section.shape),
                               section.measured))
            return false;

    return true;
}

/** Changes the row of one template, which must exist. */
template <typename... Values>
bool QvxTemplateStore::changeRow (const char* sql, const Values&... values)
{
    return database->write (sql, values...) && sqlite3_changes (database->handle()) > 0;
}

bool QvxTemplateStore::renameTemplate (juce::int64 id, const juce::String& name)
{
    if (! isOpen() || id <= 0 || name.isEmpty())
        return false;

    const auto changed = changeRow ("UPDATE templates SET name = ?1 WHERE id = ?2", name, id);
    logChange ("rename | id " + juce::String (id) + " | " + name, changed);
    return changed;
}

bool QvxTemplateStore::setTemplateGenre (juce::int64 id, const juce::String& genre)
{
    if (! isOpen() || id <= 0)
        return false;

    const auto changed = changeRow ("UPDATE templates SET genre = ?1 WHERE id = ?2", genre, id);
    logChange ("genre | id " + juce::String (id) + " | " + (genre.isEmpty() ? "(none)" : genre), changed);
    return changed;
}

bool QvxTemplateStore::touchTemplate (juce::int64 id)
{
    return isOpen() && id > 0
           && changeRow ("UPDATE templates SET last_used = ?1 WHERE id = ?2", juce::Time::currentTimeMillis(), id);
}

bool QvxTemplateStore::deleteTemplate (juce::int64 id)
{
    if (! isOpen() || id <= 0)
        return false;

    const auto changed = changeRow ("DELETE FROM templates WHERE id = ?1", id);
    logChange ("delete | id " + juce::String (id), changed);
    return changed;
}
