#pragma once

#include "Templates/TemplateEntry.h"

/** All templates, grouped by genre, with one of them selected. A click on a genre folds its group. */
class QvxTemplateList : public juce::Component
{
public:
    /** Called when the user clicks a template, also the selected one. */
    std::function<void (juce::String key)> onTemplateClicked;

    QvxTemplateList();

    /** Takes the templates, the user's own first. Without the selected one among them the first is selected. */
    void setTemplates (std::vector<QvxTemplateEntry> newTemplates);

    /** Selects a template and brings it into sight. An unknown key selects the first template. */
    void select (const juce::String& key);
    const juce::String& getSelectedKey() const { return selectedKey; }
    const QvxTemplateEntry* selectedEntry() const;

    /** The selected template was edited. */
    void setSelectedSections (std::vector<QvxTemplateRows::Section> newSections);

    /** Folds all groups except this genre's, those that hold an own template, and the one with the selection. */
    void setCurrentGenre (const juce::String& genreName);

    void paint (juce::Graphics& g) override;
    void resized() override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseWheelMove (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel) override;

private:
    static constexpr int margin = 8; ///< above the first row and below the last

    /** The templates of one genre. */
    struct Group
    {
        juce::String genreName;
        std::vector<const QvxTemplateEntry*> entries; ///< the user's own first
    };

    /** One line of the list: a template, or the name of the group below it. */
    struct Row
    {
        const QvxTemplateEntry* entry = nullptr; ///< null for a group's name
        juce::String genreName;
        int templateCount = 0; ///< in the group
        juce::Rectangle<int> bounds; ///< as scrolled
    };

    std::vector<Group> buildGroups() const;
    std::vector<Row> buildRows() const;
    int rowAt (juce::Point<int> place) const; ///< -1 for none
    bool isSelected (const QvxTemplateEntry& entry) const { return entry.key == selectedKey; }

    void expandSelectionGroup();
    void scrollSelectionIntoView();
    int contentHeight() const;
    int maxListScroll() const;
    void scrollTo (int newScroll);

    void drawHeader (juce::Graphics& g, const Row& row, bool hovered) const;
    void drawTemplate (juce::Graphics& g, const Row& row, bool hovered) const;
    void drawScrollThumb (juce::Graphics& g) const;

    std::vector<QvxTemplateEntry> templates;
    juce::String selectedKey; ///< empty only while there are no templates
    juce::StringArray collapsedGroups; ///< genre names
    juce::String currentGenre;
    int listScroll = 0;
    int hoveredRow = -1;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTemplateList)
};
