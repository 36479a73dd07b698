#include "Support/FindButton.h"

juce::Button* findButton (const juce::Component& parent, const juce::String& label)
{
    for (auto* child : parent.getChildren())
    {
        if (! child->isVisible())
            continue;
        if (auto* button = dynamic_cast<juce::Button*> (child);
            button != nullptr && (button->getButtonText() == label || button->getName() == label))
            return button;
        if (auto* found = findButton (*child, label))
            return found;
    }
    return nullptr;
}
