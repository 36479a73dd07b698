#include "Kit/QvxAnimatedValue.h"

#include <JuceHeader.h>

void QvxAnimatedValue::animateTo (float newTarget, bool animate)
{
    target = juce::jlimit (0.0f, 1.0f, newTarget);
    running = animate && ! juce::approximatelyEqual (current, target);

    if (running)
    {
        startValue = current;
        startTime = juce::Time::getMillisecondCounterHiRes();
    }
    else if (! animate)
    {
        current = startValue = target;
    }
}

void QvxAnimatedValue::advance()
{
    const auto elapsed = (juce::Time::getMillisecondCounterHiRes() - startTime) / durationMs;
    const auto remaining = static_cast<float> (1.0 - juce::jlimit (0.0, 1.0, elapsed));
    const auto eased = 1.0f - remaining * remaining * remaining * remaining;

    current = startValue + (target - startValue) * eased;
    if (remaining <= 0.0f)
    {
        current = target;
        running = false;
    }
}
