#pragma once

#include "Database/QvxLibraryDatabase.h"
#include "Genres/CustomGenre.h"

/** A user's genre as it can be stored. */
struct GenreDraft
{
    juce::String name;
    juce::String borrowed; ///< key of a built-in genre
    std::vector<GenreWord> words; ///< the section that each word names
};

/** Trims the user's input and gives each word the next section of the borrowed genre. Returns nothing when the input makes
    no genre; `message` then tells the user why. */
std::optional<GenreDraft> validateCustomGenre (const juce::String& name,
                                               const juce::String& borrowed,
                                               const juce::StringArray& words,
                                               juce::String& message);

/** The user's own genres in the library. Made wherever one is needed; without an open library it reads nothing and refuses
    every write. `message` tells the user why a genre was refused. */
class QvxGenreStore
{
public:
    explicit QvxGenreStore (QvxLibraryDatabase* library);

    std::vector<CustomGenre> listCustomGenres() const; ///< the oldest first

    /** Returns the new genre's id, or 0. */
    juce::int64 addGenre (const juce::String& name,
                          const juce::String& borrowed,
                          const juce::StringArray& words,
                          juce::String& message);

    bool updateGenre (juce::int64 id,
                      const juce::String& name,
                      const juce::String& borrowed,
                      const juce::StringArray& words,
                      juce::String& message);

    bool renameGenre (juce::int64 id, const juce::String& name);
    bool deleteGenre (juce::int64 id); ///< templates keep the key of a deleted genre

private:
    bool isOpen() const { return database != nullptr && database->isOpen(); }
    std::vector<GenreWord> readWords (juce::int64 id) const;
    bool insertWords (juce::int64 id, const std::vector<GenreWord>& words);

    QvxLibraryDatabase* const database;
};
