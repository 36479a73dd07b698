#pragma once

#include "Genres/CustomGenre.h"
#include "Words/Vocabulary.h"

/** Texts as shown and the keys behind them, in the same order. */
struct KeyLabelLists
{
    juce::StringArray labels;
    juce::StringArray keys;
};

/** What a menu with the built-in genres, the user's genres and the genre editor has at one place. */
struct GenreMenuChoice
{
    enum class Kind
    {
        BuiltIn,
        Custom,
        Editor
    };

    Kind kind = Kind::Editor;
    int index = -1; ///< among the genres of its kind
};

/** What the genre key of a template means. */
struct TemplateGenreInfo
{
    bool known = false; ///< such a genre exists
    bool custom = false; ///< the user made it
    juce::String label;
    tarnik::Vocabulary vocabulary = tarnik::Vocabulary::Electronic; ///< whose tables it uses
    std::vector<GenreWord> words; ///< the user's own; empty for a built-in genre
};

/** The genres that a template can have: first the built-in ones, then the user's. */
KeyLabelLists genreChoiceLists (const std::vector<CustomGenre>& customGenres);

TemplateGenreInfo templateGenreInfo (const juce::String& genreKey, const std::vector<CustomGenre>& customGenres);

/** Where a menu lists a user's genre when the first of them stands at `firstPlace`; -1 when it doesn't. */
int customGenreMenuPlace (const std::vector<CustomGenre>& customGenres, const juce::String& genreKey, int firstPlace);

GenreMenuChoice vocabularyMenuPlace (int place, int builtInCount, int customCount);
