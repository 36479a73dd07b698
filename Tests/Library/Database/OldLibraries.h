#pragma once

#include "Library/Database/PlainConnection.h"

/** A library as version 3 of its tables held it, with times in seconds and sections under their words. */
inline const char* const version3 = R"(
    CREATE TABLE stem_folders (id INTEGER PRIMARY KEY AUTOINCREMENT, folder_path TEXT UNIQUE NOT NULL,
        display_name TEXT NOT NULL, date_added INTEGER NOT NULL, last_opened INTEGER, track_count INTEGER DEFAULT 0,
        bars INTEGER DEFAULT 0, bpm REAL DEFAULT 0, daw_export_path TEXT);
    CREATE TABLE analyses (id INTEGER PRIMARY KEY AUTOINCREMENT, folder_id INTEGER UNIQUE NOT NULL,
        made_at INTEGER NOT NULL, bpm REAL, bars INTEGER, offset_seconds REAL, section_count INTEGER,
        finding_count INTEGER, report_json TEXT,
        FOREIGN KEY (folder_id) REFERENCES stem_folders(id) ON DELETE CASCADE);
    CREATE TABLE app_config (key TEXT PRIMARY KEY, value TEXT);
    CREATE INDEX idx_stem_folders_last_opened ON stem_folders(last_opened);
    CREATE TABLE templates (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, bpm REAL DEFAULT 0,
        bars_total INTEGER DEFAULT 0, source_path TEXT, source_name TEXT, made_at INTEGER NOT NULL,
        last_used INTEGER, energy_measured INTEGER DEFAULT 0, genre TEXT DEFAULT '');
    CREATE TABLE template_sections (id INTEGER PRIMARY KEY AUTOINCREMENT, template_id INTEGER NOT NULL,
        position INTEGER NOT NULL, name TEXT NOT NULL, bars INTEGER NOT NULL, energy REAL DEFAULT 0,
        FOREIGN KEY (template_id) REFERENCES templates(id) ON DELETE CASCADE);
    CREATE INDEX idx_template_sections_template ON template_sections(template_id, position);

    INSERT INTO stem_folders (folder_path, display_name, date_added) VALUES ('/music/Song', 'Song', 1700000000000);
    INSERT INTO analyses (folder_id, made_at, report_json) VALUES (1, 1700000000000, '{}');
    INSERT INTO app_config VALUES ('export.lastFolder', '/exports');
    INSERT INTO templates (name, made_at, last_used) VALUES ('Mine', 1700000000, 0), ('New', 1700000000000, 1700000001);
    INSERT INTO template_sections (template_id, position, name, bars)
        VALUES (1, 0, 'Intro (no beat)', 16), (1, 1, 'drop', 32), (1, 2, 'Hook', 8), (2, 0, 'Chorus', 16);
    PRAGMA user_version = 3;)";

/** What version 6 had beyond version 3. */
inline const char* const fromVersion3To6 = R"(
    ALTER TABLE template_sections ADD COLUMN shape TEXT DEFAULT 'flat';
    ALTER TABLE template_sections ADD COLUMN shape_measured INTEGER DEFAULT 0;
    CREATE TABLE custom_genres (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, borrowed TEXT NOT NULL,
        made_at INTEGER NOT NULL);
    CREATE TABLE custom_genre_words (genre_id INTEGER NOT NULL, position INTEGER NOT NULL, key TEXT NOT NULL,
        word TEXT NOT NULL, FOREIGN KEY (genre_id) REFERENCES custom_genres(id) ON DELETE CASCADE);
    CREATE INDEX idx_custom_genre_words ON custom_genre_words(genre_id);
    INSERT INTO custom_genres (name, borrowed, made_at) VALUES ('Schlager', 'pop', 1700000000);
    PRAGMA user_version = 6;)";

/** All that a library of version 3 holds. */
inline juce::String allRows (const juce::File& file)
{
    PlainConnection library (file);
    juce::StringArray tables;
    for (const auto* query : { "PRAGMA user_version",
                               "PRAGMA integrity_check",
                               "SELECT * FROM stem_folders",
                               "SELECT * FROM analyses",
                               "SELECT * FROM app_config",
                               "SELECT * FROM templates",
                               "SELECT * FROM template_sections" })
        tables.add (library.rows (query));

    return tables.joinIntoString ("\n");
}
