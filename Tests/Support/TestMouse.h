#pragma once

#include <JuceHeader.h>

/** The mouse in a test. What it does takes the same road as a real one, so that hovering, dragging and double-clicks come
    out as on a desk. Between two calls no time passes unless the test says so. Don't run the message loop while a button
    is held: the display knows nothing of it. */
class TestMouse
{
public:
    /** Shows the component in a window of its own; everything inside it can be reached. */
    explicit TestMouse (juce::Component& component);

    /** All positions are relative to this part of the component. */
    void moveTo (const juce::Component& part, juce::Point<int> position);

    /** Presses the left button, unless the keys name another one. */
    void press (juce::ModifierKeys keys = {});

    /** Lets the keys that are held change, as in the middle of a drag. */
    void hold (juce::ModifierKeys keys);
    void release();

    /** Presses and releases in the middle of a part, or at a place in it. */
    void click (const juce::Component& part, juce::ModifierKeys keys = {});
    void clickAt (const juce::Component& part, juce::Point<int> position, juce::ModifierKeys keys = {});
    void doubleClick (const juce::Component& part);

    void turnWheel (float amount);
    void wait (int milliseconds) { time += milliseconds; }

private:
    void tell();

    juce::Component& window;
    juce::Point<int> place;
    juce::ModifierKeys held;
    juce::int64 time;
};

/** What the display tells of the mouse, which a `TestMouse` doesn't change. */
struct DisplayMouse : juce::ComponentPeer
{
    using ComponentPeer::getNativeRealtimeModifiers;
};
