#include "Tracks/QvxTrackRow.h"

#include "Kit/Callbacks.h"
#include "Kit/SetAndRepaint.h"

QvxTrackRow::QvxTrackRow (const juce::String& trackName, int role)
    : Component (trackName),
      roleChip (role, true)
{
    setOpaque (true);
    lane.role = role;
    for (auto* part : std::initializer_list<juce::Component*> { &roleChip,
                                                                &muteToggle,
                                                                &soloToggle,
                                                                &volume,
                                                                &dragGrip,
                                                                &reorderGrip })
        addAndMakeVisible (part);

    roleChip.onRoleChosen = [this] (int chosen)
    {
        lane.role = chosen;
        resized();
        repaint();
        callSafely (onRoleChanged, static_cast<QuorvexLookAndFeel::Role> (chosen));
    };
    muteToggle.onClick = passOnTo (onMuteChanged);
    soloToggle.onClickWithKeys = [this] (auto keys) { callSafely (onSoloChanged, keys.isCtrlDown()); };
    dragGrip.onFailureChanged = [this] { repaint (failureArea()); };
    reorderGrip.onStart = passOnTo (onReorderStart);
    reorderGrip.onDrag = [this] (int y) { callSafely (onReorderDrag, getY() + reorderGrip.getY() + y); };
    reorderGrip.onEnd = passOnTo (onReorderEnd);
    refreshTexts();
}

void QvxTrackRow::refreshTexts()
{
    roleChip.setTooltip (TRANS ("Change how this track is classified for analysis"));
    roleColumnWidth = QvxRoleChip::getMaxIdealWidth();
    updatePills();
    resized();
}

//==============================================================================
void QvxTrackRow::setHeadWidth (int newWidth)
{
    if (headWidth == newWidth)
        return;

    headWidth = newWidth;
    updatePills();
    resized();
}

void QvxTrackRow::setMuted (bool shouldBeMuted)
{
    muteToggle.setToggleState (shouldBeMuted, juce::dontSendNotification);
    updateDimming();
}

void QvxTrackRow::setSoloed (bool shouldBeSoloed)
{
    soloToggle.setToggleState (shouldBeSoloed, juce::dontSendNotification);
    updateDimming();
}

void QvxTrackRow::setSilencedBySolo (bool isSilenced)
{
    silencedBySolo = isSilenced;
    updateDimming();
}

void QvxTrackRow::updateDimming() { setAndRepaint (*this, dimmed, isMuted() || silencedBySolo); }

void QvxTrackRow::setControlsVisible (bool shouldBeVisible)
{
    for (auto* control : std::initializer_list<juce::Component*> { &muteToggle, &soloToggle, &volume })
        control->setVisible (shouldBeVisible);
    roleChip.interactive = shouldBeVisible;
}

void QvxTrackRow::setReorderable (bool canBeMoved) { reorderGrip.setVisible (canBeMoved); }
void QvxTrackRow::setReorderTarget (bool isMoved) { setAndRepaint (*this, reorderTarget, isMoved); }

//==============================================================================
void QvxTrackRow::setVisibleRange (const QvxVisibleRange& newRange)
{
    if (visibleRange.isSameAs (newRange))
        return;

    visibleRange = newRange;
    repaintLane();
}

void QvxTrackRow::setLaneFills (std::vector<LaneFill> newFills)
{
    lane.fills = std::move (newFills);
    repaintLane();
}

void QvxTrackRow::setWaveform (std::vector<float> points, int pointsPerBar, float peak)
{
    const auto isDrawable = ! points.empty() && pointsPerBar > 0 && peak > 0.0f;
    setAndRepaint (*this, lane.wave, isDrawable ? Waveform { std::move (points), pointsPerBar, peak } : Waveform());
}

void QvxTrackRow::setBarChanges (std::vector<std::uint8_t> newChanges)
{
    if (setAndRepaint (*this, lane.barChanges, std::move (newChanges)))
        updatePills();
}

void QvxTrackRow::setLaneNote (const juce::String& newNote) { setAndRepaint (*this, lane.note, newNote); }

void QvxTrackRow::repaintLane() { repaint (getLocalBounds().withTrimmedLeft (headWidth)); }

//==============================================================================
void QvxTrackRow::setTransitionBadges (std::vector<TransitionBadge> newBadges)
{
    badges = std::move (newBadges);
    updatePills();
}

juce::String QvxTrackRow::getBadgeText() const { return effectPillLabels (badges).joinIntoString (" + "); }

juce::String QvxTrackRow::getEffectKeys() const
{
    juce::StringArray keys;
    for (auto& pill : pills)
        keys.add (pill.key + (pill.on ? ":on" : ":off"));
    return keys.isEmpty() ? "-" : keys.joinIntoString ("|");
}

bool QvxTrackRow::areEffectsOff() const
{
    return ! badges.empty() && std::none_of (badges.begin(), badges.end(), [] (auto& badge) { return badge.on; });
}

//==============================================================================
const EffectPill* QvxTrackRow::pillAt (juce::Point<int> position) const
{
    const auto found =
        std::find_if (pills.begin(), pills.end(), [=] (auto& pill) { return pill.bounds.contains (position); });
    return found != pills.end() ? &*found : nullptr;
}

/** The lane over the whole height of the row, so that a handle is easy to get hold of. */
LaneArea QvxTrackRow::pointerLane() const { return { getLocalBounds().withTrimmedLeft (headWidth), visibleRange }; }

int QvxTrackRow::handleAt (juce::Point<int> position) const { return sweepHandleAt (badges, pointerLane(), position); }

juce::String QvxTrackRow::getTooltip()
{
    const auto* pill = pillAt (getMouseXYRelative());
    if (pill == nullptr)
        return {};
    return pill->on ? TRANS ("Switch this effect off") : TRANS ("Switch this effect on");
}

juce::MouseCursor QvxTrackRow::getMouseCursor()
{
    const auto mouse = getMouseXYRelative();
    if (sweepDrag.has_value() || handleAt (mouse) >= 0)
        return juce::MouseCursor::DraggingHandCursor;
    return pillAt (mouse) != nullptr ? juce::MouseCursor::PointingHandCursor : juce::MouseCursor::NormalCursor;
}

//==============================================================================
double QvxTrackRow::barAt (int x) const
{
    return visibleRange.xToBar (static_cast<float> (x - headWidth), getWidth() - headWidth);
}

void QvxTrackRow::mouseDown (const juce::MouseEvent& event)
{
    delayedSeek.cancel();
    if (! event.mods.isLeftButtonDown())
        return;

    const auto mouse = event.getPosition();
    if (const auto* pill = pillAt (mouse))
        callSafely (onGestureToggled, pill->key, ! pill->on);
    else if (const auto handle = handleAt (mouse); handle >= 0)
        sweepDrag.emplace (handle, badges[static_cast<size_t> (handle)], pointerLane(), mouse);
    else if (mouse.x >= headWidth)
        callSafely (onSeek, barAt (mouse.x));
}

/** The badge whose handle the mouse holds. The owner may have sent fewer badges meanwhile: then the mouse lets go. */
TransitionBadge* QvxTrackRow::heldBadge()
{
    if (sweepDrag.has_value() && sweepDrag->sweepIndex >= static_cast<int> (badges.size()))
        sweepDrag.reset();
    return sweepDrag.has_value() ? &badges[static_cast<size_t> (sweepDrag->sweepIndex)] : nullptr;
}

void QvxTrackRow::mouseDrag (const juce::MouseEvent& event)
{
    if (auto* badge = heldBadge())
    {
        sweepDrag->moveTo (event.getPosition(), *badge);
        repaintLane();
    }
}

void QvxTrackRow::mouseUp (const juce::MouseEvent&)
{
    const auto* badge = heldBadge();
    if (badge == nullptr)
        return;

    const auto drag = *sweepDrag;
    sweepDrag.reset();
    if (drag.hasMoved())
        callSafely (onSweepPeakChanged, badge->dropBar, badge->peak, badge->depth);
    else
        delayedSeek.start (DelayedCall::doubleClickMs,
                           [this, bar = barAt (drag.mouseDownPos.x)] { callSafely (onSeek, bar); });
}

void QvxTrackRow::mouseDoubleClick (const juce::MouseEvent& event)
{
    delayedSeek.cancel();
    const auto handle = event.mods.isLeftButtonDown() ? handleAt (event.getMouseDownPosition()) : -1;
    if (handle < 0)
        return;

    const TransitionBadge untouched;
    callSafely (onSweepPeakChanged, badges[static_cast<size_t> (handle)].dropBar, untouched.peak, untouched.depth);
}

//==============================================================================
QvxTrackRow::HoverWatcher::HoverWatcher (QvxTrackRow& watchedRow)
    : row (watchedRow)
{
    row.addMouseListener (this, true);
}

QvxTrackRow::HoverWatcher::~HoverWatcher() { row.removeMouseListener (this); }

void QvxTrackRow::HoverWatcher::mouseEnter (const juce::MouseEvent&)
{
    row.reorderGrip.repaint();
    row.dragGrip.repaint();
}

void QvxTrackRow::HoverWatcher::mouseExit (const juce::MouseEvent& event) { mouseEnter (event); }
