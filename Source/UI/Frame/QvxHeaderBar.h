#pragma once

#include "Frame/QvxScreenTabs.h"
#include "Kit/QvxDropdown.h"
#include "Kit/QvxIconButton.h"

/** The strip across the top of the window: wordmark, screen tabs, the name of the song, a key hint, the size of the interface
    and the way to the settings. Where the room ends, the wordmark goes first and the song's name moves beside the tabs. */
class QvxHeaderBar : public juce::Component
{
public:
    std::function<void()> onSettingsClicked;
    std::function<void()> onWordmarkClicked;
    std::function<void()> onShowStemFolder;
    std::function<void()> onCopyStemPath;

    QvxScreenTabs tabs;
    QvxDropdown scaleDropdown;

    /** The sizes that the interface can have, as the menu offers them. */
    static juce::StringArray scaleLabels() { return { "50%", "75%", "100%", "125%", "150%", "200%", "300%" }; }

    QvxHeaderBar();

    void setHint (const juce::String& newHint);

    /** The name of the song, or for a moment what has just been done. */
    void setStatusText (const juce::String& newText);

    void setArrangementTabEnabled (bool shouldBeEnabled);

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    void mouseMove (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;

private:
    /** Tells a click with the right mouse button from one with the left. */
    struct FolderButton : QvxIconButton
    {
        FolderButton();
        void clicked (const juce::ModifierKeys& keys) override;

        std::function<void()> onLeftClick, onRightClick;
    };

    void updateTooltips();
    void placeSong (juce::Rectangle<int> area);
    void paintWordmark (juce::Graphics& g) const;
    void paintSong (juce::Graphics& g) const;
    void paintGuideLines (juce::Graphics& g) const;

    FolderButton folderButton;
    QvxGearButton gearButton;

    juce::String hint;
    juce::String statusText;
    bool arrangementTabEnabled = true;

    // Where things are drawn; empty while they don't show.
    juce::Rectangle<int> wordmarkBounds;
    juce::Rectangle<int> textBounds; ///< the song's name with its label, without the folder button
    juce::Rectangle<int> hintBounds;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxHeaderBar)
};
