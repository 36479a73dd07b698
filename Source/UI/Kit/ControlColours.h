#pragma once

#include "Kit/Palette.h"

/** What a control is drawn with in one of its states. */
struct ControlColours
{
    juce::Colour fill;
    juce::Colour outline;
    juce::Colour content; ///< of the label or icon

    /** The same colours, faded when the control is disabled. */
    ControlColours shownAs (bool enabled) const
    {
        const auto alpha = enabled ? 1.0f : Palette::disabledAlpha;
        return { fill.withMultipliedAlpha (alpha),
                 outline.withMultipliedAlpha (alpha),
                 content.withMultipliedAlpha (alpha) };
    }
};
