#pragma once

#include "Editors/QvxMidiDragButton.h"
#include "Editors/QvxSectionStrip.h"
#include "Editors/QvxSectionTable.h"
#include "Editors/QvxTemplateList.h"
#include "Kit/Callbacks.h"
#include "Kit/FadingPanel.h"
#include "Kit/QvxButton.h"
#include "Kit/QvxDropdown.h"
#include "Kit/QvxSplitter.h"

/** The template editor: every template, grouped by genre, and the selected one with its sections. Own templates can be
    reshaped, renamed, filed under a genre and deleted; built-in ones can only be copied.

    The window keeps the library. It hears what the user wants by the callbacks and answers with new lists; only edited
    sections stay as they are here while they are stored. */
class QvxTemplateWindow : public FadingPanel
{
public:
    using Entry = QvxTemplateEntry;
    using Sections = std::vector<QvxTemplateRows::Section>;

    // Each comes with the key of the selected template.
    std::function<void (juce::String key)> onSelected;
    std::function<void (juce::String key)> onApply;
    std::function<void (juce::String key)> onEdit; ///< an own template was selected, and none before
    std::function<void (juce::String key, Sections sections)> onEditChanged;
    std::function<void (juce::String key)> onDuplicate;
    std::function<void (juce::String key)> onRename;
    std::function<void (juce::String key, juce::String genreKey)> onGenreChanged; ///< an empty genre key for none
    std::function<void (juce::String key)> onDelete;

    std::function<void (bool shown)> onNumbersToggled;
    std::function<void()> onOpenGenreEditor;

    QvxTemplateWindow();

    /** Replaces both lists. The selection stays if its template is still there, but what could be undone is gone. */
    void setTemplates (const std::vector<Entry>& ownTemplates, const std::vector<Entry>& builtInTemplates);

    /** Selects a template; an unknown key selects the first. */
    void selectTemplate (const juce::String& key, bool notify);
    const Entry* selectedEntry() const { return list.selectedEntry(); }
    const juce::String& getSelectedKey() const { return list.getSelectedKey(); }

    /** Opens the groups that matter for a genre, by its name, and folds the others. */
    void setCurrentGenre (const juce::String& genreName) { list.setCurrentGenre (genreName); }

    /** The genres that an own template can be filed under. Lists of different lengths leave none. */
    void setGenres (const juce::StringArray& names, const juce::StringArray& keys);

    /** The words that sections can have: as the genre calls them, the built-in word behind each, and the course of energy
        that each suggests. A list of another length than the first counts as empty. */
    void setSectionShapeTable (const juce::StringArray& words,
                               const juce::StringArray& baseNames,
                               const juce::StringArray& shapeWords);

    /** The selected template's structure, to be dragged out of the window; an empty file for none. */
    void setMidiDragFile (const juce::File& file) { midiGrip.setFile (file); }

    /** Whether the table of sections shows. */
    void setNumbersShown (bool shouldBeShown);

    /** Closes without calling `onClose`. */
    void close (bool animate);

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    bool keyPressed (const juce::KeyPress& key) override;
    void mouseWheelMove (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel) override;

private:
    /** The rows of the selected template's page, from top to bottom. */
    struct DetailRows
    {
        juce::Rectangle<int> title, subtitle, measurements, note, strip, tableHeader, table;
    };

    void connectButtons();
    void connectSections();
    void connectDivider();
    void notifyWithKey (const std::function<void (juce::String)>& callback) { callSafely (callback, getSelectedKey()); }

    void showSelection();
    void showSections();
    void updateGenreDropdown();
    void updateControls();

    juce::Rectangle<int> panelBounds() const override;
    juce::Rectangle<int> detailArea() const;
    DetailRows detailRows() const;
    int clampListWidth (int width) const;
    void applyListWidth (int wantedWidth);
    void layoutButtons();
    void layoutDetail();
    void layoutTitle (juce::Rectangle<int> row);

    void drawDetail (juce::Graphics& g) const;
    void drawNote (juce::Graphics& g, juce::Rectangle<int> row) const;

    TemplateSectionEdits edits;
    QvxTemplateList list;
    QvxSectionStrip strip { edits };
    QvxSectionTable table { edits };
    QvxSplitter divider;
    int wantedListWidth = 240;
    int listWidth = 240;
    juce::Rectangle<int> titleArea;

    juce::StringArray genreNames, genreKeys;
    bool numbersShown = true;

    QvxButton applyButton { {}, QvxButton::Style::primary };
    QvxButton undoButton { {}, QvxButton::Style::secondary };
    QvxButton duplicateButton { {}, QvxButton::Style::secondary };
    QvxButton renameButton { {}, QvxButton::Style::secondary };
    QvxButton deleteButton { {}, QvxButton::Style::secondary };
    QvxButton numbersButton { {}, QvxButton::Style::quiet };
    QvxButton genreEditorButton { {}, QvxButton::Style::accent };
    QvxButton closeButton { {}, QvxButton::Style::quiet };
    QvxMidiDragButton midiGrip;
    QvxDropdown genreDropdown { juce::StringArray() };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTemplateWindow)
};
