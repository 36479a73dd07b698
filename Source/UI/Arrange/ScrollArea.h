#pragma once

#include <JuceHeader.h>

/** A viewport that tells when another part of its content, or more or less of it, has come into sight. */
struct ScrollArea : juce::Viewport
{
    std::function<void()> onVisibleAreaChanged;

    void visibleAreaChanged (const juce::Rectangle<int>&) override
    {
        juce::NullCheckedInvocation::invoke (onVisibleAreaChanged);
    }
};
