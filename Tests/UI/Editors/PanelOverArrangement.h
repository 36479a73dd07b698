#pragma once

#include "Support/TestMouse.h"
#include "UI/Arrange/ExampleArrangement.h"
#include "UI/Kit/InstalledLook.h"

/** A panel over the filled arrangement screen, and a hand on its mouse. */
template <typename Panel>
class PanelOverArrangement
{
public:
    PanelOverArrangement()
    {
        screen.setSize (1440, 900);
        fillWithExample (screen);
        screen.addChildComponent (panel);
        panel.setBounds (screen.getLocalBounds());
    }

    /** Finds a button by its name. */
    juce::Button& button (const juce::String& name)
    {
        for (auto* child : panel.getChildren())
            if (auto* found = dynamic_cast<juce::Button*> (child); found != nullptr && found->getButtonText() == name)
                return *found;
        throw std::runtime_error ("There is no button " + name.toStdString());
    }

    void click (const juce::String& buttonName) { mouse.click (button (buttonName)); }

private:
    const InstalledLook look;

public:
    QvxArrangeView screen;
    Panel panel;
    TestMouse mouse { screen };
};
