#pragma once

#include "Kit/QuorvexLookAndFeel.h"

/** Gives everything the program's look for as long as it lives. */
class InstalledLook
{
public:
    InstalledLook() { juce::LookAndFeel::setDefaultLookAndFeel (&look); }
    ~InstalledLook() { juce::LookAndFeel::setDefaultLookAndFeel (nullptr); }

private:
    QuorvexLookAndFeel look;

    JUCE_DECLARE_NON_COPYABLE (InstalledLook)
};
