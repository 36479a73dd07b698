#include "Timeline/QvxSectionRuler.h"

#include "Kit/Callbacks.h"
#include "Kit/SetAndRepaint.h"

// How the user moves the boundaries of sections.

int QvxSectionRuler::editableBoundaryAt (juce::Point<int> point) const
{
    return boundaryEditable ? timeline.boundaryAt (point) : -1;
}

void QvxSectionRuler::setBoundaryEditable (bool shouldBeEditable)
{
    if (boundaryEditable == shouldBeEditable)
        return;

    boundaryEditable = shouldBeEditable;
    hideLockHint();
    cancelBoundaryDrag();
    hoverOver (-1);
}

void QvxSectionRuler::setBoundaryLockReason (const juce::String& newReason)
{
    if (! setAndRepaint (*this, lockReason, newReason) || lockReason.isNotEmpty())
        return;

    hideLockHint();
    if (pressMode == PressMode::lockedBoundary)
        cancelBoundaryDrag();
}

void QvxSectionRuler::setMovedBoundaries (std::vector<int> newBars)
{
    std::ranges::sort (newBars);
    setAndRepaint (*this, movedBoundaries, std::move (newBars));
}

//==============================================================================
/** Lets Escape reach the ruler while a boundary is dragged. */
void QvxSectionRuler::takeKeyboard()
{
    focusBeforeDrag = getCurrentlyFocusedComponent();
    setWantsKeyboardFocus (true);
    grabKeyboardFocus();
}

void QvxSectionRuler::returnKeyboard()
{
    const auto previous = std::exchange (focusBeforeDrag, nullptr);
    if (hasKeyboardFocus (false))
    {
        if (previous != nullptr && previous != this)
            previous->grabKeyboardFocus();
        else
            giveAwayKeyboardFocus();
    }
    setWantsKeyboardFocus (false);
}

bool QvxSectionRuler::keyPressed (const juce::KeyPress& key)
{
    if (key != juce::KeyPress::escapeKey || pressMode != PressMode::boundary)
        return false;

    cancelBoundaryDrag();
    return true;
}

void QvxSectionRuler::dragBoundary (const juce::MouseEvent& event)
{
    if (! drag->moveTo (timeline.barAt (event.x), ! event.mods.isAltDown()))
        return;

    timeline.moveBoundary (drag->dragIndex, drag->currentStart);
    layoutTimeline();
}

void QvxSectionRuler::finishBoundaryDrag()
{
    const auto finished = *drag;
    endBoundaryDrag();
    if (finished.currentStart != finished.startAtPress)
        callSafely (onBoundaryMoved, finished.dragPlan, finished.dragIndex, finished.currentStart);
}

/** Drops what a press on a boundary has begun; letting go of the mouse then does nothing. */
void QvxSectionRuler::cancelBoundaryDrag()
{
    if (pressMode == PressMode::boundary)
        endBoundaryDrag();
    if (pressMode == PressMode::boundary || pressMode == PressMode::lockedBoundary)
        pressMode = PressMode::none;
}

/** The sections stand where they were until the owner gives new ones. */
void QvxSectionRuler::endBoundaryDrag()
{
    timeline.moveBoundary (drag->dragIndex, drag->startAtPress);
    drag.reset();
    returnKeyboard();
    hoverOver (-1);
    layoutTimeline();
}

void QvxSectionRuler::showLockHint()
{
    constexpr int shownMs = 4000;
    lockHintEnd.start (shownMs, [this] { hideLockHint(); });
    setAndRepaint (*this, lockHintBar, lockedBoundaryBar);
}

void QvxSectionRuler::hideLockHint()
{
    lockHintEnd.cancel();
    setAndRepaint (*this, lockHintBar, 0);
}

juce::String QvxSectionRuler::getDragLabel() const
{
    return isDraggingBoundary() ? drag->getDragLabel() : juce::String();
}
