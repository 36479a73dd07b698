#include "Editors/QvxAboutWindow.h"

#include "Basics/SystemOpener.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

TEST (QvxAboutWindow, ChecksForAnUpdateOnceAndThenOffersIt)
{
    juce::StringArray opened;
    systemOpener = [&opened] (auto& address)
    {
        opened.add (address);
        return true;
    };

    auto about = std::make_unique<QvxAboutWindow>();
    about->setSize (1000, 800);
    about->setOpen (true, false);

    int checks = 0;
    QvxAboutWindow::ResultCallback finishCheck;
    about->setLinks ("https://quorvex.example",
                     nullptr,
                     nullptr,
                     [&] (auto whenDone)
                     {
                         ++checks;
                         finishCheck = whenDone;
                     });

    TestMouse mouse (*about);
    const auto click = [&] (const juce::String& text)
    {
        for (auto* child : about->getChildren())
            if (auto* button = dynamic_cast<juce::Button*> (child); button->getButtonText() == text)
                return mouse.click (*button);
        ADD_FAILURE() << text << " is not there";
    };

    click ("quorvex.example");
    click ("Check for updates");
    click ("Check for updates");
    EXPECT_EQ (checks, 1);
    finishCheck ("You have the newest version.");
    click ("Check for updates");
    EXPECT_EQ (checks, 2);

    about->setAvailableUpdate ("https://quorvex.example/setup.exe");
    finishCheck ("Version 2 is available.");
    click ("Download");
    EXPECT_EQ (opened, juce::StringArray ("https://quorvex.example", "https://quorvex.example/setup.exe"));

    juce::String downloaded;
    about->onDownload = [&downloaded] (auto& address) { downloaded = address; };
    click ("Download");
    EXPECT_EQ (downloaded, "https://quorvex.example/setup.exe");
    EXPECT_EQ (opened.size(), 2);

    // A result can come when the panel is long gone.
    about.reset();
    finishCheck ("Too late.");
}
