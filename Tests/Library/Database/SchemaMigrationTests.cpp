#include "Database/QvxLibraryDatabase.h"
#include "Library/Database/OldLibraries.h"
#include "Support/CapturedLog.h"
#include "Support/TemporaryFolder.h"

class SchemaMigrationTest : public testing::Test
{
protected:
    /** Opens the library and keeps what went wrong. */
    bool open()
    {
        const auto opened = library.openLibraryDatabase (file);
        EXPECT_EQ (opened, library.lastError().isEmpty()) << library.lastError();
        return opened;
    }

    juce::File backup (int version) const
    {
        return folder.file ("Quorvex.db.vor-fassung-" + juce::String (version) + ".backup");
    }

    TemporaryFolder folder;
    CapturedLog log;
    const juce::File file = folder.file ("Quorvex.db");
    QvxLibraryDatabase library;
};

TEST_F (SchemaMigrationTest, KeepsAllThatAnOldLibraryHeldAndACopyOfIt)
{
    PlainConnection (file).run (version3);
    const auto before = allRows (file);

    ASSERT_TRUE (open());
    EXPECT_EQ (library.stepsApplied(), 8);
    EXPECT_EQ (library.getConfigValue ("export.lastFolder"), "/exports");
    EXPECT_EQ (library.readAnalysisReport (1), "{}");
    library.close();

    PlainConnection lifted (file);
    EXPECT_EQ (lifted.rows ("SELECT name, bars, shape FROM template_sections"),
               "altintro|16|flat drop|32|flat Hook|8|flat chorus|16|flat");
    EXPECT_EQ (lifted.rows ("SELECT made_at, last_used FROM templates"), "1700000000000|0 1700000000000|1700000001000");

    EXPECT_EQ (allRows (backup (3)), before);
    EXPECT_EQ (
        log.lines,
        juce::StringArray ("Database | backup before migration | from version 3 | " + backup (3).getFullPathName()));
}

TEST_F (SchemaMigrationTest, RemovesOnlyRowsThatTheNewTablesForbid)
{
    PlainConnection old (file);
    old.run (version3);
    old.run (fromVersion3To6);
    old.run (R"(INSERT INTO custom_genre_words (genre_id, position, key, word)
                    VALUES (1, 0, 'intro', 'Anfang'), (1, 1, 'verse', 'Anfang'), (1, 1, 'verse', 'Strophe'),
                           (1, 1, 'chorus', 'Refrain'), (9, 0, 'intro', 'Anfang');
                INSERT INTO template_sections (template_id, position, name, bars)
                    VALUES (1, 2, 'outro', 8), (9, 0, 'intro', 8), (2, 1, 'outro', 4);
                DELETE FROM template_sections WHERE template_id = 2 AND position = 1;)");

    ASSERT_TRUE (open());
    EXPECT_EQ (library.rowsDropped(), 5);
    EXPECT_EQ (old.rows ("SELECT genre_id, position, word FROM custom_genre_words"), "1|0|Anfang 1|1|Strophe");
    EXPECT_EQ (old.rows ("SELECT id, template_id, position FROM template_sections"), "1|1|0 2|1|1 3|1|2 4|2|0");
    EXPECT_EQ (log.lines[1],
               "Database | version 7 removed 3 duplicate or orphaned row(s) from custom_genre_words before the "
               "constraint was applied");
    EXPECT_EQ (log.lines[2],
               "Database | version 8 removed 2 duplicate or orphaned row(s) from template_sections before the "
               "constraint was applied");

    old.run ("INSERT INTO template_sections (template_id, position, name, bars) VALUES (2, 1, 'outro', 4)");
    EXPECT_EQ (old.rows ("SELECT MAX(id) FROM template_sections"), "8") << "an id was given out twice";
}

TEST_F (SchemaMigrationTest, GivesNoSectionIdTwiceEvenWhenAllSectionsAreGone)
{
    PlainConnection old (file);
    old.run (version3);
    old.run (fromVersion3To6);
    old.run ("DELETE FROM template_sections");

    ASSERT_TRUE (open());
    old.run ("INSERT INTO template_sections (template_id, position, name, bars) VALUES (1, 0, 'intro', 4)");
    EXPECT_EQ (old.rows ("SELECT id FROM template_sections"), "5");
}

TEST_F (SchemaMigrationTest, FailingHalfWayLeavesAWholeVersionAndTheOldFile)
{
    PlainConnection old (file);
    old.run (version3);
    const auto before = allRows (file);
    old.run ("CREATE TABLE track_cache (foreign_table)");

    EXPECT_FALSE (library.openLibraryDatabase (file));
    EXPECT_EQ (library.lastError(),
               "CREATE TABLE track_cache (id INTEGER PRIMARY KEY AUTOINCREME: table track_cache already exists");
    EXPECT_FALSE (library.isOpen());
    EXPECT_EQ (old.rows ("PRAGMA user_version"), "9");
    EXPECT_EQ (allRows (backup (3)), before);

    old.run ("DROP TABLE track_cache");
    ASSERT_TRUE (open());
    EXPECT_EQ (library.stepsApplied(), 2);
    EXPECT_TRUE (backup (9).existsAsFile());
}

TEST_F (SchemaMigrationTest, RefusesAFileOfANewerProgram)
{
    PlainConnection newer (file);
    newer.run ("CREATE TABLE future (x); PRAGMA user_version = 12");

    EXPECT_FALSE (library.openLibraryDatabase (file));
    EXPECT_EQ (library.lastError(), "Diese Datei stammt aus einer neueren Fassung (12 statt 11)");
    EXPECT_EQ (newer.rows ("SELECT name FROM sqlite_master"), "future");
    EXPECT_TRUE (log.lines.isEmpty());
}
