#pragma once

#include <JuceHeader.h>

/** What a version card was built from, so that a later run finds the same card again. */
struct CardRecipe
{
    bool loop = false; ///< the card that voices a loop
    bool special = false; ///< a card of a listening comparison
    juce::String templateId;
    juce::int64 seed = 0;
    int depth = 0; ///< number of the breakdown depth
    int bars = 0; ///< target length
    bool rebuild = false;

    bool operator== (const CardRecipe&) const = default;
};

/** The recipe as an object for JSON. */
juce::var sessionCardToJson (const CardRecipe& recipe);

/** Reads such an object; nothing when no card can be built from it. */
std::optional<CardRecipe> readCardRecipe (const juce::var& json);

/** The recipe of the card "Original", which isn't built from anything. */
juce::var originalCardToJson();

/** The kind of a recipe: "original", "ordinary", "loop" or "special"; empty when it is no recipe. */
juce::String kindOfRecipe (const juce::var& recipe);

/** Finds a stored recipe among those of the present cards: the same one, else a card of the same kind at the stored place,
    else the first; -1 without cards. */
int findRecipeIndex (const juce::Array<juce::var>& recipes, const juce::var& storedRecipe, int storedIndex);
