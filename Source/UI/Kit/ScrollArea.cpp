#include "Kit/ScrollArea.h"

void ScrollArea::visibleAreaChanged (const juce::Rectangle<int>&)
{
    juce::NullCheckedInvocation::invoke (onVisibleAreaChanged);
}

void ScrollArea::focusOfChildComponentChanged (FocusChangeType cause)
{
    const auto* content = getViewedComponent();
    const auto* focused = getCurrentlyFocusedComponent();
    if (cause != focusChangedByTabKey || content == nullptr || ! content->isParentOf (focused))
        return;

    const auto control = content->getLocalArea (focused, focused->getLocalBounds());
    const auto seen = getViewArea();
    const auto nearest = [] (int position, int length, juce::Range<int> wanted)
    { return juce::jmin (juce::jmax (position, wanted.getEnd() - length), wanted.getStart()); };
    setViewPosition (nearest (seen.getX(), seen.getWidth(), control.getHorizontalRange()),
                     nearest (seen.getY(), seen.getHeight(), control.getVerticalRange()));
}

bool ScrollArea::keyPressed (const juce::KeyPress& key)
{
    const auto movesTimeline = key.isKeyCode (juce::KeyPress::leftKey) || key.isKeyCode (juce::KeyPress::rightKey)
                               || key.isKeyCode (juce::KeyPress::homeKey);
    return ! movesTimeline && Viewport::keyPressed (key);
}
