#include "Program/ProblemReportMail.h"

#include <gtest/gtest.h>

TEST (ProblemReportMail, TellsTheSystemAndNotTheUser)
{
    const auto home = juce::File::getSpecialLocation (juce::File::userHomeDirectory);
    const auto mail = problemReportMail ("1.0.3", "Linux & more", "de", home.getChildFile ("x").getFullPathName());

    EXPECT_TRUE (mail.startsWith ("mailto:support@")) << mail;
    EXPECT_TRUE (mail.contains ("subject=Quorvex%20problem%20report&body=Please%20attach")) << mail;
    EXPECT_TRUE (mail.contains ("System%3A%20Linux%20%26%20more%0D%0ALanguage%3A%20de%0D%0AHome%3A%20~%2Fx")) << mail;
}

TEST (ProblemReportMail, KeepsToTheLengthOfAnAddress)
{
    const auto mail = problemReportMail ("1.0.3", juce::String::repeatedString ("system ", 1000), "en", {});
    EXPECT_LE (mail.length(), 1800);
    EXPECT_GT (mail.length(), 1500);
}
