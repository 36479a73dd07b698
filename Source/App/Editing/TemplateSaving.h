#pragma once

#include "Catalogue/GenreChoice.h"
#include "Shelf/VersionShelf.h"

/** Saves what the user sees as a template: the sections of a finished mix, or those of the shown version. */
class TemplateSaving
{
public:
    TemplateSaving (Services& services,
                    Song& song,
                    Choices& choices,
                    QvxMainView& view,
                    TemplateMenu& templateMenu,
                    GenreChoice& genreChoice,
                    VersionShelf& shelf);

    /** Whether the shown card can be saved, and if not, why. */
    enum class CardState
    {
        noCards = 0,
        originalShown = 1,
        specialCardShown = 2,
        fullMix = 3,
        canBeSaved = 4
    };

    CardState templateCardState() const;
    void updateTemplateCard(); ///< tells the arrangement view that state

    void openSaveTemplateOverlay(); ///< for the sections of a finished mix
    void offerTemplateCard(); ///< for the shown version
    void saveNamedTemplate (const juce::String& name, const juce::String& genreKey); ///< the answer to either
    void overlayClosed();

    juce::String sectionEditorGenre; ///< genre that the next template of a finished mix is proposed for

private:
    void saveVersionAsTemplate (const juce::String& name, const juce::String& genreKey);
    void saveTemplateCard (const juce::String& name, const juce::String& genreKey);

    enum class Source
    {
        none = 0,
        sectionEditor = 1,
        versionCard = 2
    };

    Services& services;
    Song& song;
    Choices& choices;
    QvxMainView& view;
    TemplateMenu& templateMenu;
    GenreChoice& genreChoice;
    VersionShelf& shelf;

    Source source = Source::none;
    tarnik::TemplateRecord pendingTemplateCard;
    bool pendingCardEnergyMeasured = false;
};
