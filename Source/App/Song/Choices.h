#pragma once

#include "Words/Vocabulary.h"

#include <JuceHeader.h>

class QvxArrangeView;

/** The genre in force. */
struct GenreInForce
{
    tarnik::Vocabulary vocabulary = tarnik::Vocabulary::Electronic; ///< whose tables count
    juce::String customKey; ///< of a genre that the user made; else empty

    bool operator== (const GenreInForce&) const = default;
};

/** What versions are built from. */
struct ProposalChoices
{
    juce::String templateKey = "techno";
    bool templateChosenByHand = false; ///< otherwise the tempo chooses one for each new song
    int targetBars = 128;
    bool variableLengths = false;
    bool rebuildFully = true; ///< all rules run, not only those that mend problems
    juce::int64 seed = 0; ///< of the shown version; 0 without dice
    int breakdownDepth = 0; ///< of the shown version
    int sectionThinning = 1; ///< 0 off, 1 light, 2 medium, 3 strong
    int thinBreakdowns = 0; ///< 0 off, 1 without drums, 2 quiet
    bool pullMaterial = true; ///< material may play in other bars than its own
    bool announceChanges = false;
    bool fillsBeforeDrops = true;

    bool operator== (const ProposalChoices&) const = default;
};

/** What leads into the drops. Sources are 0 vocal, 1 drums, 2 harmony. */
struct TransitionChoices
{
    bool roll = false;
    int rollSource = 0;
    bool rollSourceByHand = false; ///< otherwise each song gets the source that suits it
    int rollPieces = 12;
    bool sweep = false;
    int strength = 1; ///< 0 subtle, 1 normal, 2 strong
    bool reverseSwell = false;
    int swellSource = 0;
    bool swellSourceByHand = false;
};

/** What the user has chosen in the side panel; a session stores all of it. */
struct Choices
{
    GenreInForce genre;
    ProposalChoices proposal;
    TransitionChoices transitions;
};

/** Shows the choices in the side panel, except for genre and template, whose menus know their places. */
void showChoices (const Choices& choices, QvxArrangeView& view);
