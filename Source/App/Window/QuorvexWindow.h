#pragma once

#include "Frame/QvxMainView.h"
#include "Shell/CommandLine.h"

#include <JuceHeader.h>

/** The main window. In a report run it is built but never shown. */
class QuorvexWindow : public juce::DocumentWindow
{
public:
    explicit QuorvexWindow (const CommandLine& commandLine);
    ~QuorvexWindow() override;

    void closeButtonPressed() override;

private:
    QvxMainView mainView;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QuorvexWindow)
};
