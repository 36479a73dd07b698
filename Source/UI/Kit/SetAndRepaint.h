#pragma once

#include <JuceHeader.h>

/** Takes a new value for something that a component shows, and repaints the component if that changes anything. */
template <typename Value>
bool setAndRepaint (juce::Component& component, Value& value, std::type_identity_t<Value> newValue)
{
    if (value == newValue)
        return false;

    value = std::move (newValue);
    component.repaint();
    return true;
}
