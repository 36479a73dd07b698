#pragma once

#include "Kit/Callbacks.h"
#include "Kit/FadingPanel.h"
#include "Kit/QvxButton.h"
#include "Kit/QvxDropdown.h"

/** Asks for the name and the genre of a new template, and then tells whether it was stored. The window checks and stores;
    it answers `onSave` with `showResult`. A click beside the box doesn't close it: what was typed would be lost. */
class QvxSaveTemplateOverlay : public FadingPanel
{
public:
    std::function<void (juce::String name, juce::String genreKey)> onSave;

    QvxSaveTemplateOverlay();

    /** The genres to file the template under. Lists that are empty or of different lengths leave no choice. */
    void setGenres (const juce::StringArray& labels, const juce::StringArray& keys);
    void selectGenre (const juce::String& key); ///< an unknown key changes nothing
    juce::String getSelectedGenreKey() const { return genreKeys[genreDropdown.getSelectedIndex()]; }

    void setTemplateName (const juce::String& name) { nameField.setText (name, false); }
    juce::String getTemplateName() const { return nameField.getText().trim(); }

    /** What the new template keeps; may be empty. It is forgotten when the overlay has closed. */
    void setSummary (const juce::String& newSummary);
    const juce::String& getSummary() const { return summary; }

    /** Opens the overlay, or leads from a result back to the fields. */
    void open (bool animate);

    /** Shows in place of the fields whether the template was stored, and a sentence about it. */
    void showResult (bool ok, const juce::String& detail);
    bool isShowingResult() const { return showingResult; }

    // The window's checks click these.
    juce::Button& getSaveButton() { return saveButton; }
    juce::Button& getCloseButton() { return closeButton; } ///< "Cancel", or "Close" beside a result

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    bool keyPressed (const juce::KeyPress& key) override;
    void mouseUp (const juce::MouseEvent&) override {}

private:
    juce::Rectangle<int> panelBounds() const override;
    juce::Rectangle<int> contentArea() const;
    void fadedOut() override { setSummary ({}); }

    void setShowingResult (bool shouldShow);
    void save() { callSafely (onSave, getTemplateName(), getSelectedGenreKey()); }
    void drawResult (juce::Graphics& g) const;
    void drawLabels (juce::Graphics& g) const;

    juce::StringArray genreKeys; ///< of the dropdown's items
    juce::String summary;
    bool showingResult = false;
    bool resultOk = false;
    juce::String resultDetail;

    juce::TextEditor nameField;
    QvxDropdown genreDropdown { juce::StringArray ("Electronic") };
    QvxButton saveButton { {}, QvxButton::Style::primary };
    QvxButton closeButton { {}, QvxButton::Style::quiet };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSaveTemplateOverlay)
};
