#include "Genres/QvxGenreStore.h"

#include "Genres/BuiltInGenres.h"
#include "Words/SectionLabels.h"

static void logChange (const juce::String& what, const juce::String& result)
{
    juce::Logger::writeToLog ("Genres | " + what + " | " + result);
}

static juce::StringArray withoutBlanks (juce::StringArray words)
{
    words.trim();
    words.removeEmptyStrings();
    return words;
}

/** The first word that stands more than once; empty when each is different. */
static juce::String repeatedWord (const juce::StringArray& words)
{
    for (int place = 0; place < words.size(); ++place)
        if (words.indexOf (words[place], false, place + 1) >= 0)
            return words[place];

    return {};
}

/** Why the input makes no genre; empty when it does. */
static juce::String whyNoGenre (const juce::String& name, const juce::String& borrowed, const juce::StringArray& words)
{
    if (name.isEmpty())
        return TRANS ("A genre needs a name.");

    if (builtInGenreKey (builtInGenreIdForKey (borrowed)) != borrowed)
        return "\"" + borrowed + "\" is not a built-in genre to borrow from.";

    if (words.isEmpty())
        return TRANS ("A genre needs at least one section name.");

    if (const auto repeated = repeatedWord (words); repeated.isNotEmpty())
        return "\"" + repeated
               + "\" is used twice. Each place needs its own word, or the two cannot be told apart later.";

    const auto places = borrowedPlaceCount (borrowed);
    if (words.size() > places)
        return "That genre has " + juce::String (places) + " places to borrow, and you gave "
               + juce::String (words.size()) + " names.";

    return {};
}

std::optional<GenreDraft> validateCustomGenre (const juce::String& name,
                                               const juce::String& borrowed,
                                               const juce::StringArray& words,
                                               juce::String& message)
{
    const auto cleaned = withoutBlanks (words);
    message = whyNoGenre (name.trim(), borrowed, cleaned);
    if (message.isNotEmpty())
        return {};

    GenreDraft draft { .name = name.trim(), .borrowed = borrowed, .words = {} };
    auto section = tarnik::sectionLabels (builtInGenreIdForKey (borrowed)).begin();
    for (const auto& word : cleaned)
        draft.words.push_back ({ .key = (section++)->key, .word = word });

    return draft;
}

QvxGenreStore::QvxGenreStore (QvxLibraryDatabase* library)
    : database (library)
{
}

std::vector<CustomGenre> QvxGenreStore::listCustomGenres() const
{
    std::vector<CustomGenre> genres;
    if (! isOpen())
        return genres;

    const auto rows =
        prepareStatement (database->handle(),
                          "SELECT id, name, borrowed, made_at FROM custom_genres ORDER BY made_at ASC, id ASC");
    while (nextRow (rows))
    {
        const auto id = columnInteger (rows, 0);
        genres.push_back ({ .id = id,
                            .key = userGenreKey (id),
                            .name = columnText (rows, 1),
                            .borrowed = columnText (rows, 2),
                            .madeAt = columnInteger (rows, 3),
                            .words = readWords (id) });
    }
    return genres;
}

std::vector<GenreWord> QvxGenreStore::readWords (juce::int64 id) const
{
    const auto rows = prepareStatement (database->handle(),
                                        "SELECT key, word FROM custom_genre_words WHERE genre_id = ?1 "
                                        "ORDER BY position ASC",
                                        id);
    std::vector<GenreWord> words;
    while (nextRow (rows))
        words.push_back ({ .key = columnText (rows, 0), .word = columnText (rows, 1) });

    return words;
}

juce::int64 QvxGenreStore::addGenre (const juce::String& name,
                                     const juce::String& borrowed,
                                     const juce::StringArray& words,
                                     juce::String& message)
{
    if (! isOpen())
    {
        message = "The library is not open.";
        return 0;
    }

    const auto draft = validateCustomGenre (name, borrowed, words, message);
    if (! draft)
        return 0;

    juce::int64 id = 0;
    const auto store = [&]
    {
        if (! database->write ("INSERT INTO custom_genres (name, borrowed, made_at) VALUES (?1, ?2, ?3)",
                               draft->name,
                               draft->borrowed,
                               juce::Time::currentTimeMillis()))
            return false;

        id = sqlite3_last_insert_rowid (database->handle());
        return insertWords (id, draft->words);
    };
    if (database->inTransaction (store))
        return id;

    message = TRANS ("The library refused the write.");
    return 0;
}

bool QvxGenreStore::updateGenre (juce::int64 id,
                                 const juce::String& name,
                                 const juce::String& borrowed,
                                 const juce::StringArray& words,
                                 juce::String& message)
{
    if (! isOpen() || id <= 0)
    {
        message = isOpen() ? "That genre is not in the library." : "The library is not open.";
        return false;
    }

    const auto draft = validateCustomGenre (name, borrowed, words, message);
    if (! draft)
        return false;

    const auto replace = [&]
    {
        return database->write ("UPDATE custom_genres SET name = ?1, borrowed = ?2 WHERE id = ?3",
                                draft->name,
                                draft->borrowed,
                                id)
               && sqlite3_changes (database->handle()) > 0
               && database->write ("DELETE FROM custom_genre_words WHERE genre_id = ?1", id)
               && insertWords (id, draft->words);
    };
    if (! database->inTransaction (replace))
    {
        message = TRANS ("The library refused the write.");
        return false;
    }

    logChange ("update | id " + juce::String (id) + " | " + draft->name + " | borrows " + borrowed,
               juce::String (draft->words.size()) + " words");
    return true;
}

bool QvxGenreStore::insertWords (juce::int64 id, const std::vector<GenreWord>& words)
{
    int position = 0;
    for (const auto& [key, word] : words)
        if (! database->write ("INSERT INTO custom_genre_words (genre_id, position, key, word) "
                               "VALUES (?1, ?2, ?3, ?4)",
                               id,
                               position++,
                               key,
                               word))
            return false;

    return true;
}

bool QvxGenreStore::renameGenre (juce::int64 id, const juce::String& name)
{
    if (! isOpen() || id <= 0 || name.trim().isEmpty())
        return false;

    const auto renamed = database->write ("UPDATE custom_genres SET name = ?1 WHERE id = ?2", name.trim(), id);
    logChange ("rename | id " + juce::String (id) + " | " + name.trim(), renamed ? "ok" : "failed");
    return renamed;
}

bool QvxGenreStore::deleteGenre (juce::int64 id)
{
    if (! isOpen() || id <= 0)
        return false;

    const auto deleted = database->write ("DELETE FROM custom_genres WHERE id = ?1", id);
    logChange ("delete | id " + juce::String (id), deleted ? "ok, words removed by cascade" : "failed");
    return deleted;
}
