#pragma once

#include "Genres/CustomGenre.h"
#include "Words/Vocabulary.h"

// What sections are called on the screen and in exported plans: by the words of the active genre. A genre of the user's own
// has words for some kinds of sections; the others keep the words of the built-in genre that it borrows from.

/** Makes a genre the active one: its own words, none for a built-in genre, and the vocabulary that it uses. Any thread
    may ask for its words meanwhile; until the first call the electronic vocabulary counts. */
void setSectionVocabulary (std::vector<GenreWord> ownWords, tarnik::Vocabulary vocabulary);
std::vector<GenreWord> genreSectionWords();
tarnik::Vocabulary sectionVocabulary();

/** What the active genre calls a section, given its key or any built-in word. Words of another genre do where it has none;
    any other text stays. */
juce::String sectionDisplayWord (const juce::String& keyOrWord);

/** The word of a genre's own for a section, given its key or any built-in word. Without one the text stays. */
juce::String displayWordIn (const juce::String& keyOrWord, const std::vector<GenreWord>& ownWords);

/** The built-in word behind a word of the active genre; any other text stays. */
juce::String builtInWordFor (const juce::String& word);

/** The built-in word of a section row: the one that it remembers, else the one behind its word. */
juce::String baseWordOf (const juce::String& word, const juce::String& rememberedBase);

/** The kinds of sections that a row in the template editor can be, as lists of the same length. */
struct SectionShapeTable
{
    juce::StringArray names; ///< as the genre calls them, each different
    juce::StringArray baseNames; ///< the built-in words
    juce::StringArray shapes; ///< the course of energy that each suggests, as a word of ShapeWords
};

SectionShapeTable sectionShapeTable (tarnik::Vocabulary vocabulary);
SectionShapeTable sectionShapeTableFor (tarnik::Vocabulary vocabulary, const std::vector<GenreWord>& ownWords);
