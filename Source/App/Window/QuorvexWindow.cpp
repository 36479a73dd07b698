#include "Window/QuorvexWindow.h"

#include "Kit/Palette.h"

QuorvexWindow::QuorvexWindow (const CommandLine& commandLine)
    : DocumentWindow ("Quorvex", Palette::background, allButtons)
{
    if (! commandLine.isReportRun() && commandLine.renderPath.isNotEmpty())
        juce::Logger::writeToLog ("Render | ignored | --render needs --report; nothing was written");

    setUsingNativeTitleBar (true);
    setContentNonOwned (&mainView, false);
    mainView.arrangeView.setSongLoaded (false);
    addKeyListener (&mainView);
    setResizable (true, true);
    setResizeLimits (900, 600, 4000, 3000);
    centreWithSize (1440, 900);

    if (commandLine.isReportRun())
    {
        // Nothing writes a report yet, and a run that nobody sees would wait for ever.
        juce::Logger::writeToLog ("Report | ignored | this version can't write reports");
        juce::JUCEApplication::getInstance()->setApplicationReturnValue (1);
        juce::JUCEApplication::quit();
        return;
    }
    setVisible (true);
}

QuorvexWindow::~QuorvexWindow() { removeKeyListener (&mainView); }

void QuorvexWindow::closeButtonPressed() { juce::JUCEApplication::getInstance()->systemRequestedQuit(); }
