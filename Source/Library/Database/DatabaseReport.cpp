#include "Database/QvxLibraryDatabase.h"

/** A name that the file gave us, safe to stand in SQL. */
static juce::String quotedIdentifier (const juce::String& name) { return "\"" + name.replace ("\"", "\"\"") + "\""; }

static juce::String rowCounts (sqlite3* connection)
{
    const auto tables = prepareStatement (connection,
                                          "SELECT name FROM sqlite_master WHERE type='table' "
                                          "AND name NOT LIKE 'sqlite_%' ORDER BY name");
    if (tables == nullptr)
        return "  (nicht lesbar)\n";

    juce::String lines;
    while (nextRow (tables))
    {
        const auto name = columnText (tables, 0);
        const auto count = queryInteger (connection, ("SELECT COUNT(*) FROM " + quotedIdentifier (name)).toRawUTF8());
        lines << "  " << name.paddedRight (' ', 22) << (count ? juce::String (*count) : "?") << "\n";
    }
    return lines;
}

juce::String QvxLibraryDatabase::databaseReportText()
{
    if (! isOpen())
        return "Datenbank: NICHT OFFEN\nGrund: " + (errorText.isEmpty() ? "nicht genannt" : errorText) + "\n";

    const auto verdict = [] (bool good) { return good ? "ok\n" : "NICHT ok\n"; };
    juce::String text;
    text << "Datei:       " << databaseFile.getFullPathName() << "\n"
         << "Groesse:     " << juce::File::descriptionOfSizeInBytes (databaseFile.getSize()) << "\n"
         << "Fassung:     " << userVersion() << " (erwartet " << schemaVersion << ")\n"
         << "Treppe:      " << migrationSteps << " Schritt(e), " << droppedRows << " Zeile(n) weggeworfen\n"
         << "Form:        " << verdict (schemaComplete()) << "Integritaet: " << verdict (checkIntegrity());
    if (errorText.isNotEmpty())
        text << "Letzter Fehler: " << errorText << "\n";

    return text + "\nTabellen:\n" + rowCounts (connection);
}
