#pragma once

#include "Genres/GenreMenu.h"
#include "Planner/TemplateRecord.h"
#include "Templates/QvxTemplateStore.h"
#include "Templates/TemplateEntry.h"

// Templates between the planner, which knows sections by keys, and the template editor, which shows words.

/** All templates that come with the program, as the editor lists them. */
std::vector<QvxTemplateEntry> builtInTemplateCatalogue();

/** A template of the user's own, in the words of its genre. */
QvxTemplateEntry ownTemplateEntry (const UserTemplateRecord& own, const TemplateGenreInfo& genre);

/** The sections that an edited table stands for. Nothing when a word names no section; `unknownWord` then is that word. */
std::optional<std::vector<tarnik::TemplateSection>> toCoreSections (const std::vector<QvxTemplateRows::Section>& rows,
                                                                    juce::String& unknownWord);

/** The course of energy of a section: 0 flat, 1 rising, 2 falling. */
struct SectionShape
{
    int shape = 0;
    bool measured = false; ///< heard in the bars, not taken from the word
};

/** The usual course of sections with this name. */
SectionShape shapeOfName (const juce::String& wordOrKey);

/** What the bars from `startBar` up to `toBar` do. They have to differ by a tenth between both halves. */
SectionShape shapeOfBars (const std::vector<float>& barEnergy, int startBar, int toBar);

/** Mean energy of these bars from 0 to 100; nothing when none of them was measured. */
std::optional<double> meanPercentOfBars (const std::vector<float>& barEnergy, int startBar, int toBar);
