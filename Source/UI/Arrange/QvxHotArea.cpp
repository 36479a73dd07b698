#include "Arrange/QvxHotArea.h"

#include "Kit/Callbacks.h"

QvxHotArea::QvxHotArea (const juce::String& areaName)
    : Component (areaName)
{
}

void QvxHotArea::mouseUp (const juce::MouseEvent& event)
{
    if (event.source.hasMovedSignificantlySincePressed())
        return;

    if (event.mods.isRightButtonDown())
        callSafely (onRightClicked);
    else if (onDoubleClicked == nullptr)
        callSafely (onClicked);
}

void QvxHotArea::mouseDoubleClick (const juce::MouseEvent& event)
{
    if (! event.mods.isRightButtonDown())
        callSafely (onDoubleClicked);
}
