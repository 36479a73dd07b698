#include "Editors/QvxHelpWindow.h"

#include <gtest/gtest.h>

TEST (QvxHelpWindow, OpensAtThePageOfTheStepInAnyWindow)
{
    constexpr int pageOfStep[] = { 0, 3, 4, 5, 6, 0 };
    QvxHelpWindow help;
    for (auto size : { juce::Point (600, 400), juce::Point (300, 1000), juce::Point (2000, 1200) })
    {
        help.setSize (size.x, size.y);
        for (int step = 0; step < 6; ++step)
        {
            help.showPage (step);
            EXPECT_EQ (help.currentPage(), pageOfStep[step]) << size.toString() << ", step " << step;
        }
    }
}
