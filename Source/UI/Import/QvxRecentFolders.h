#pragma once

#include "Import/ClickableRows.h"
#include "Kit/Callbacks.h"

/** The stem folders that were loaded before. A click on one loads it again, its cross takes it off the list. */
class QvxRecentFolders : public ClickableRows
{
public:
    static constexpr int maxFolders = 10;

    struct Entry
    {
        juce::String name;
        juce::String detail; ///< number of tracks and when it was last loaded
        bool available = true; ///< false while the folder can't be found, such as on a drive that isn't connected
    };

    // Called with the index of a folder.
    std::function<void (int)> onFolderChosen;
    std::function<void (int)> onFolderForgotten;

    std::function<void()> onSeen; ///< the user turns to the list: a drive may have been connected since

    /** Shows the first ten of the folders. */
    void setFolders (std::vector<Entry> newFolders);
    int getNumFolders() const { return static_cast<int> (folders.size()); }

    /** How many of so many folders a height has room for. */
    static int visibleRowCount (int height, int count);
    static int getPreferredHeight (int count);

    void mouseEnter (const juce::MouseEvent&) override { callSafely (onSeen); }
    void paint (juce::Graphics& g) override;

private:
    int rowAt (juce::Point<int> point) const override;
    juce::Rectangle<int> rowBounds (int row) const;
    juce::Rectangle<int> crossArea (int row) const override;
    juce::String tooltipFor (int row, bool onCross) const override;
    void rowClicked (int row, bool onCross) override;

    void paintCaption (juce::Graphics& g) const;
    void paintFolder (juce::Graphics& g, int row) const;

    std::vector<Entry> folders;
};

/** When a folder was last loaded, as people say it: "today, 09:05", "yesterday", "3 days ago". Both times are milliseconds
    since 1970; 0 for a folder that never was. */
juce::String lastLoadedText (juce::int64 lastLoaded, juce::int64 now);
