#pragma once

#include "DragOut/MidiDragOut.h"
#include "Shelf/ShelfSettings.h"
#include "Shell/LateAnswers.h"
#include "Templates/TemplateEntry.h"

/** Does what the template editor asks for. */
class TemplateActions
{
public:
    TemplateActions (Services& services,
                     Choices& choices,
                     QvxMainView& view,
                     TemplateMenu& templateMenu,
                     GenreChoice& genreChoice,
                     VersionShelf& shelf,
                     ShelfRebuild& rebuild,
                     ShelfSettings& settings,
                     MidiDragOut& midiDrag);

    void showTemplateManager();

    /** Fills the editor anew and selects a template in it. */
    void refreshTemplateManager (const juce::String& selectedKey);

    void useTemplateFromManager (const juce::String& key);
    void saveTemplateEdit (const juce::String& key, const std::vector<QvxTemplateRows::Section>& sections);
    void duplicateTemplate (const juce::String& key);
    void askRenameTemplate (const juce::String& key);
    void confirmDeleteTemplate (const juce::String& key);
    void setTemplateGenre (const juce::String& key, const juce::String& genreKey);

    /** After the editor was closed: builds the versions anew if one of them uses a template that was changed. */
    void rebuildAfterTemplateEdit();

private:
    void showChangedTemplate (const juce::String& key); ///< wherever it is listed

    /** Returns why the edit can't be stored; nothing when it was. */
    juce::String storeEdit (const juce::String& key, const std::vector<QvxTemplateRows::Section>& rows);

    Services& services;
    Choices& choices;
    QvxMainView& view;
    TemplateMenu& templateMenu;
    GenreChoice& genreChoice;
    VersionShelf& shelf;
    ShelfRebuild& rebuild;
    ShelfSettings& settings;
    MidiDragOut& midiDrag;
    LateAnswers later;
};
