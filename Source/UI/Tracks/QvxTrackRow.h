#pragma once

#include "Kit/DelayedCall.h"
#include "Kit/QuorvexLookAndFeel.h"
#include "Kit/QvxMiniToggle.h"
#include "Kit/QvxRoleChip.h"
#include "Tracks/EffectPills.h"
#include "Tracks/QvxTrackVolume.h"
#include "Tracks/SweepHandle.h"
#include "Tracks/TrackGrips.h"
#include "Tracks/TrackLane.h"

/** One track of the arrangement view. Its head has the name, the role, the controls and a pill for each kind of transition
    effect; its lane shows what plays in the visible bars.

    What the user does leaves through the callbacks. The answer comes back through the setters. */
class QvxTrackRow : public juce::Component, public juce::TooltipClient
{
public:
    std::function<void (QuorvexLookAndFeel::Role)> onRoleChanged;
    std::function<void()> onMuteChanged;
    std::function<void (bool ctrlHeld)> onSoloChanged;
    std::function<void (double bar)> onSeek;

    /** An effect pill was clicked: all effects of this kind, "roll", "swell" or "filter", shall be on or off. */
    std::function<void (const juce::String& kind, bool on)> onGestureToggled;

    /** The sweep before a drop got another shape. */
    std::function<void (int dropBar, double peak, double depth)> onSweepPeakChanged;

    std::function<void()> onReorderStart;

    /** Called with the height of the mouse in the row's parent. */
    std::function<void (int)> onReorderDrag;
    std::function<void()> onReorderEnd;

    // Parts that the owner steers itself.
    QvxTrackVolume volume;
    QvxTrackDragGrip dragGrip;

    QvxTrackRow (const juce::String& trackName, int role);

    // The head.
    void setHeadWidth (int newWidth);
    void setMuted (bool shouldBeMuted);
    bool isMuted() const { return muteToggle.getToggleState(); }
    void setSoloed (bool shouldBeSoloed);

    /** Whether the track can't be heard because others are soloed. */
    void setSilencedBySolo (bool isSilenced);
    void setControlsVisible (bool shouldBeVisible);

    /** Whether the row has a grip to drag it to another place. */
    void setReorderable (bool canBeMoved);

    /** Marks the row as the one that is being moved. */
    void setReorderTarget (bool isMoved);

    // The lane.
    void setVisibleRange (const QvxVisibleRange& newRange);
    void setLaneFills (std::vector<LaneFill> newFills);

    /** The picture of the track's sound; `peak` is the point that fills the lane's height. */
    void setWaveform (std::vector<float> points, int pointsPerBar, float peak);
    void setBarChanges (std::vector<std::uint8_t> newChanges);
    void setLaneNote (const juce::String& newNote);

    // Transition effects.
    void setTransitionBadges (std::vector<TransitionBadge> newBadges);

    /** The kinds of effects, as "ROLL + SWELL". */
    juce::String getBadgeText() const;

    /** What the pills show, as "roll:on|swell:off"; "-" without pills. */
    juce::String getEffectKeys() const;

    /** Whether there are effects and none of them is on. */
    bool areEffectsOff() const;

    /** The width of a head that still has room for a few letters of the name. */
    static int minimumHeadWidth();

    /** The width of a head that shows the whole name beside pills with these labels. */
    static int headWidthForName (const juce::String& name, const juce::StringArray& pillLabels);

    /** Takes over another language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void paintOverChildren (juce::Graphics& g) override;
    void resized() override;
    juce::String getTooltip() override;
    juce::MouseCursor getMouseCursor() override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;
    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;

private:
    /** Lets the grips show up while the mouse is anywhere on the row, also on one of its controls. */
    struct HoverWatcher : juce::MouseListener
    {
        explicit HoverWatcher (QvxTrackRow& watchedRow);
        ~HoverWatcher() override;
        void mouseEnter (const juce::MouseEvent&) override;
        void mouseExit (const juce::MouseEvent&) override;

        QvxTrackRow& row;
    };

    void updateDimming();
    void updatePills();
    void repaintLane();
    LaneArea laneArea() const;
    juce::Rectangle<int> nameArea() const;
    juce::Rectangle<int> failureArea() const;
    void paintHead (juce::Graphics& g) const;

    const EffectPill* pillAt (juce::Point<int> position) const;
    LaneArea pointerLane() const;
    int handleAt (juce::Point<int> position) const;
    TransitionBadge* heldBadge();
    double barAt (int x) const;

    QvxVisibleRange visibleRange;
    TrackLane lane;
    std::vector<TransitionBadge> badges;
    std::vector<EffectPill> pills; ///< none while bars are compared
    int headWidth = 340;
    int roleColumnWidth = 0;
    bool silencedBySolo = false;
    bool dimmed = false;
    bool reorderTarget = false;

    std::optional<SweepDrag> sweepDrag;
    DelayedCall delayedSeek;

    QvxRoleChip roleChip;
    QvxMiniToggle muteToggle { "mute", QvxMiniToggle::Kind::label, "M" };
    QvxMiniToggle soloToggle { "solo", QvxMiniToggle::Kind::label, "S" };
    QvxReorderGrip reorderGrip;
    HoverWatcher hoverWatcher { *this };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTrackRow)
};
