#pragma once

#include "Import/ClickableRows.h"

/** One tile for each example that can be downloaded. A click downloads it, goes on with a download that stopped, or loads
    it; one download runs at a time, and a click on its tile cancels it. The arrow keys, Return and Escape do the same. */
class QvxExampleTiles : public ClickableRows
{
public:
    enum class State
    {
        notDownloaded,
        downloading,
        paused, ///< can go on where it stopped
        connectionLost, ///< can go on as well
        noConnection, ///< did not begin
        onDisk,
        soon ///< announced only
    };

    enum class Icon
    {
        stems,
        loops,
        fullTrack
    };

    struct Tile
    {
        juce::String title;
        juce::String detail; ///< second line
        juce::String hoverDetail; ///< second line while the mouse is over the tile; may be empty
        juce::String tag; ///< at the right of the first line, such as the size
        State state = State::notDownloaded;
        Icon icon = Icon::stems;
        double progress = 0.0; ///< of the download, 0 to 1
    };

    // Called with the index of a tile.
    std::function<void (int)> onExampleChosen; ///< to download, to go on, or to load
    std::function<void (int)> onDownloadCancelled;

    QvxExampleTiles();

    void setTiles (std::vector<Tile> newTiles);
    int getNumTiles() const { return static_cast<int> (tiles.size()); }
    bool isDownloading() const { return downloadingTile() >= 0; }

    static int getPreferredHeight (int count);

    void paint (juce::Graphics& g) override;
    bool keyPressed (const juce::KeyPress& key) override;
    void focusGained (FocusChangeType cause) override;
    void focusLost (FocusChangeType cause) override;

private:
    enum class Action
    {
        none,
        download,
        resume,
        load,
        cancel
    };

    const Tile& tile (int index) const { return tiles[static_cast<size_t> (index)]; }
    int downloadingTile() const;
    Action actionFor (int index) const;
    void activate (int index);

    int rowAt (juce::Point<int> point) const override;
    juce::Rectangle<int> tileBounds (int index) const;
    juce::Rectangle<int> crossArea (int index) const override;
    juce::String tooltipFor (int index, bool onCross) const override;
    void rowClicked (int index, bool onCross) override;

    bool isDimmed (int index) const;
    bool isHovered (int index) const { return index == hoverIndex && ! isDimmed (index); }
    void paintTile (juce::Graphics& g, int index) const;
    void paintTexts (juce::Graphics& g, int index, juce::Rectangle<int> area) const;
    void paintTag (juce::Graphics& g, int index, juce::Rectangle<int>& line) const;
    void paintProgress (juce::Graphics& g, int index) const;

    std::vector<Tile> tiles;
    int focusIndex = -1; ///< the tile that the arrow keys or the last click chose
};
