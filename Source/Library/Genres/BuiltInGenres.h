#pragma once

#include "Words/Vocabulary.h"

#include <JuceHeader.h>
#include <string>

/** The four genres that come with the program. A genre's id is the vocabulary that names its sections; its place is where
    every genre menu lists it. Whatever names none of them counts as the first, Electronic. */
juce::StringArray builtInGenreLabels();
tarnik::Vocabulary builtInGenreIdAt (int place);
int builtInGenreIndex (tarnik::Vocabulary id);
juce::String builtInGenreLabel (tarnik::Vocabulary id); ///< as shown, such as "Hip-Hop"
juce::String builtInGenreKey (tarnik::Vocabulary id); ///< as stored, such as "hiphop"
tarnik::Vocabulary builtInGenreIdForKey (const juce::String& key);

/** How many sections of a built-in genre a user's own genre can rename. */
int borrowedPlaceCount (const juce::String& builtInKey);

/** The words for the sections of a genre, in their fixed order. */
juce::StringArray sectionWordsOfGenre (tarnik::Vocabulary id);

/** The section words of all four genres, each once. */
juce::StringArray allBuiltInSectionWords();

/** Key of a genre's built-in template; empty when the genre has fewer. */
std::string builtInTemplateKeyAt (int index, tarnik::Vocabulary id);

/** Tells the user why a tempo suggests a genre. */
juce::String genreGuessText (double bpm, tarnik::Vocabulary id);
