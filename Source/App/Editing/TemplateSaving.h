#pragma once

#include "Catalogue/GenreChoice.h"
#include "Editing/VersionAsTemplate.h"
#include "Shelf/VersionShelf.h"

/** Saves what the user sees as a template: the sections of a finished mix, or those of the shown version. */
class TemplateSaving
{
public:
    TemplateSaving (Services& services,
                    Song& song,
                    QvxMainView& view,
                    TemplateMenu& templateMenu,
                    GenreChoice& genreChoice,
                    VersionShelf& shelf);

    TemplateCardState templateCardState() const;
    void updateTemplateCard(); ///< tells the arrangement view that state

    void openSaveTemplateOverlay(); ///< for the sections of a finished mix
    void offerTemplateCard(); ///< for the shown version
    void saveNamedTemplate (const juce::String& name, const juce::String& genreKey); ///< the answer to either
    void overlayClosed() { source = Source::none; }
    bool isVersionOffered() const { return source == Source::versionCard; }

    juce::String sectionEditorGenre; ///< genre that the next template of a finished mix is proposed for

private:
    /** Who opened the overlay. */
    enum class Source
    {
        none,
        sectionEditor,
        versionCard
    };

    void offerGenres (const juce::String& selectedKey);
    juce::File firstFile() const;
    bool canSaveSections() const;
    tarnik::TemplateRecord recordOfSectionEditor() const;
    bool isEnergyMeasured (const juce::String& templateKey) const;
    void saveVersionAsTemplate (const juce::String& name, const juce::String& genreKey);
    void saveTemplateCard (const juce::String& name, const juce::String& genreKey);
    void store (const juce::String& name,
                const tarnik::TemplateRecord& record,
                bool energyMeasured,
                const juce::String& genreKey);

    Services& services;
    Song& song;
    QvxMainView& view;
    TemplateMenu& templateMenu;
    GenreChoice& genreChoice;
    VersionShelf& shelf;

    // What was offered when the overlay opened: another song may come in behind it.
    Source source = Source::none;
    juce::File sourceFile;
    tarnik::TemplateRecord pendingSections; ///< those of the section editor
    tarnik::TemplateRecord pendingTemplateCard; ///< made from the offered version
    bool pendingCardEnergyMeasured = false;
};
