#pragma once

#include <JuceHeader.h>

/** Leads the Tab key from control to control, but has no control for those who ask for just any: a click beside the controls
    gives the keyboard to the screen or panel that holds them, and Return doesn't press what nobody has chosen. */
struct TabOnlyTraverser : juce::KeyboardFocusTraverser
{
    juce::Component* getDefaultComponent (juce::Component*) override { return nullptr; }

    juce::Component* getNextComponent (juce::Component* current) override
    {
        auto* next = KeyboardFocusTraverser::getNextComponent (current);
        return isScrollArea (next) ? getNextComponent (next) : next;
    }

    juce::Component* getPreviousComponent (juce::Component* current) override
    {
        auto* previous = KeyboardFocusTraverser::getPreviousComponent (current);
        return isScrollArea (previous) ? getPreviousComponent (previous) : previous;
    }

    std::vector<juce::Component*> getAllComponents (juce::Component* parent) override
    {
        auto all = KeyboardFocusTraverser::getAllComponents (parent);
        std::erase_if (all, isScrollArea);
        return all;
    }

private:
    /** They take the keyboard after a click, but have nothing to show that they have it. */
    static bool isScrollArea (const juce::Component* component)
    {
        return dynamic_cast<const juce::Viewport*> (component) != nullptr;
    }
};
