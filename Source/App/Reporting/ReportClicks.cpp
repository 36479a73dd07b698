#include "Reporting/ReportClicks.h"

juce::MouseEvent makeReportClickEvent (juce::Component& component, juce::Point<float> position)
{
    const auto now = juce::Time::getCurrentTime();
    return { juce::Desktop::getInstance().getMainMouseSource(),
             position,
             juce::ModifierKeys::leftButtonModifier,
             1, // pressure
             0, // orientation
             0, // rotation
             0, // tilt
             0,
             &component,
             &component,
             now,
             position,
             now,
             1, // clicks
             false };
}

void clickComponent (juce::Button& button)
{
    juce::Component& component = button;
    const auto centre = juce::Point<int> (button.getWidth() / 2, button.getHeight() / 2).toFloat();
    component.mouseDown (makeReportClickEvent (component, centre));
    component.mouseUp (makeReportClickEvent (component, centre));
}
