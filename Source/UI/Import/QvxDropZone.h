#pragma once

#include "Import/MaterialPictures.h"

/** The dashed box that takes dropped files and folders; a click on it lets the user choose them. A wide one shows what can
    be dropped and what becomes of it, a narrow one a title. */
class QvxDropZone : public juce::Component, public juce::FileDragAndDropTarget, public juce::SettableTooltipClient
{
public:
    struct MaterialRow
    {
        MaterialPicture picture;
        juce::String name; ///< what is dropped
        juce::String result; ///< what the program makes of it
    };

    /** Called with the dropped paths that can be loaded. */
    std::function<void (const juce::StringArray&)> onFilesDropped;
    std::function<void()> onClick;

    QvxDropZone (const juce::String& narrowTitle, const juce::String& narrowSubtitle);

    /** Takes what the narrow box shows. */
    void setTitle (const juce::String& newTitle, const juce::String& newSubtitle);

    /** Takes what the wide box shows: a row for each kind of material and a line below them. */
    void setMaterialRows (std::vector<MaterialRow> newRows, const juce::String& newHint);

    int getPreferredHeight (int width) const;

    void paint (juce::Graphics& g) override;
    void enablementChanged() override;
    void mouseEnter (const juce::MouseEvent& event) override;
    void mouseExit (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;

    bool isInterestedInFileDrag (const juce::StringArray& paths) override;
    void fileDragEnter (const juce::StringArray& paths, int x, int y) override;
    void fileDragExit (const juce::StringArray& paths) override;
    void filesDropped (const juce::StringArray& paths, int x, int y) override;

private:
    bool showsRows (int width) const;
    void paintTitle (juce::Graphics& g) const;
    void paintRows (juce::Graphics& g) const;

    juce::String title, subtitle;
    std::vector<MaterialRow> materialRows;
    juce::String hint;
    bool hovered = false;
    bool dragOver = false; ///< with something that can be loaded

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxDropZone)
};
