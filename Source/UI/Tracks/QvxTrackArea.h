#pragma once

#include "Timeline/QvxPlayhead.h"
#include "Tracks/QvxTrackOverlay.h"
#include "Tracks/QvxTrackRow.h"

/** The rows of all tracks, one below the other, with the grid and the playhead over their lanes.

    A row is addressed by its place on screen; a place where there is none changes nothing. The callbacks do the same. They
    may all be answered with `setTracks`, which makes new rows. */
class QvxTrackArea : public juce::Component
{
public:
    static constexpr int rowHeight = 46;

    std::function<void (int row, bool ctrlHeld)> onSoloClicked;
    std::function<void (int row, bool muted)> onMuteClicked;
    std::function<void (int row, float gain)> onVolumeChanged; ///< while the user drags
    std::function<void (int row, float gain)> onVolumeCommitted; ///< when the user has let go
    std::function<void (int row, QuorvexLookAndFeel::Role)> onRoleChanged;

    /** All transition effects of a kind, "roll", "swell" or "filter", shall be on or off for a track. */
    std::function<void (int row, const juce::String& trackName, const juce::String& kind, bool on)> onGestureToggled;

    /** The filter sweep before a drop got another shape. */
    std::function<void (int row, int dropBar, double peak, double depth)> onSweepPeakChanged;

    /** A row was dragged to another place. */
    std::function<void (int fromRow, int toRow)> onRowMoved;

    std::function<void (double bar)> onSeek;

    /** The mouse wheel scrolls the bars by this part of the visible ones. */
    std::function<void (double amount)> onWheelScroll;

    /** Gives the audio file that a row can drag into another program when it has none of its own. */
    std::function<juce::File (int row)> dragFileFor;

    /** A row needs an audio file to drag; the answers are the setters for drags below. Assign it before `setTracks`, and
        only while such files can be made. */
    std::function<void (int row)> onDragFileWanted;

    QvxTrackArea();

    /** Makes new rows for these tracks, in this order. */
    void setTracks (std::vector<TrackViewRow> tracks,
                    const std::vector<RulerSection>& sections,
                    const QvxVisibleRange& newRange);

    /** How much a track plays in each bar. */
    static std::vector<LaneFill> laneFillsFor (const TrackViewRow& track, const std::vector<RulerSection>& sections);

    /** What stands here while there are no rows. */
    void setNotice (const juce::String& newNotice);

    // All rows.
    void setHeadWidth (int newWidth);
    void setRowControlsVisible (bool shouldBeVisible);
    void setTransitionBadges (std::vector<std::vector<TransitionBadge>> badgesOfRows);
    void setSoloRows (const std::vector<bool>& soloedRows);

    /** What is heard of each row; an empty list turns the meters off. */
    void setRowLevels (const std::vector<float>& levels);

    // One row.
    void setRowMuted (int row, bool isMuted);
    void setRowGain (int row, float gain);
    void setDragProgress (int row, int percent);
    void setDragFile (int row, const juce::File& file);
    void setDragFailed (int row);
    void clearDragState (int row);

    int getNumRows() const { return rows.size(); }
    juce::String getRowName (int row) const;
    juce::String getBadgeText (int row) const;
    juce::String getEffectKeys (int row) const;
    bool areRowEffectsOff (int row) const;

    // The bars.
    void setVisibleRange (const QvxVisibleRange& newRange);
    void setTotalBars (int newTotalBars);
    void setSectionBoundaries (std::vector<int> bars);
    void setHighlightRange (juce::Range<int> bars);
    void setChangedBars (std::vector<juce::Range<int>> ranges);
    void setPlayheadBar (double bar);

    /** Takes over another language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void paintOverChildren (juce::Graphics& g) override;
    void resized() override;
    void mouseWheelMove (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel) override;

private:
    /** A row on its way to another place. */
    struct Reordering
    {
        int source = -1;
        int drop = -1;

        bool isMoving() const { return source != drop; }
    };

    void fillRow (QvxTrackRow& row, TrackViewRow track, const std::vector<RulerSection>& sections) const;
    void connectRow (QvxTrackRow& row, int index);

    void startReorder (int row);
    void dragReorder (int y);
    void finishReorder();

    juce::Rectangle<int> laneBounds() const { return getLocalBounds().withTrimmedLeft (headWidth); }
    void paintEdgeFades (juce::Graphics& g) const;

    juce::OwnedArray<QvxTrackRow> rows;
    QvxTrackOverlay overlay;
    QvxPlayhead playhead;

    QvxVisibleRange visibleRange;
    int totalBars = 0;
    int headWidth = 340;
    juce::String notice;
    bool controlsVisible = true;
    Reordering reordering;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTrackArea)
};
