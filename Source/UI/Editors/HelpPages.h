#pragma once

#include <JuceHeader.h>

struct HelpItem
{
    enum Kind
    {
        paragraph,
        bullet,
        heading,
        nameExample ///< the place of the box with file names
    };

    Kind kind = paragraph;
    juce::String text;
};

struct HelpPage
{
    juce::String title;
    std::vector<HelpItem> items;
};

/** The whole help on the import assistant, in the language of the interface. */
std::vector<HelpPage> buildHelpPages();

/** The page that explains a step of the import assistant; any other step leads to the first. */
int helpPageForStep (int assistantStep);
