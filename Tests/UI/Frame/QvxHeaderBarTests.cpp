#include "Frame/QvxHeaderBar.h"

#include "Frame/QvxBusyOverlay.h"
#include "Support/Pictures.h"
#include "Support/TestMouse.h"
#include "UI/Kit/InstalledLook.h"

#include <gtest/gtest.h>

TEST (QvxHeaderBar, PicturesFromWideToNarrow)
{
    const InstalledLook look;
    QvxHeaderBar header;
    header.setStatusText ("Midnight Harbour");
    for (auto width : { 1440, 1024, 640 })
    {
        header.setSize (width, 38);
        header.setHint (width == 1024 ? "Space play" : "");
        writePicture (header, "Header bar, " + juce::String (width));
    }

    QvxBusyOverlay overlay;
    overlay.setSize (500, 200);
    overlay.show ("Building new versions");
    writePicture (overlay, "Busy overlay");
}

TEST (QvxHeaderBar, NothingOverlapsAtAnyWidth)
{
    QvxHeaderBar header;
    header.setStatusText ("Midnight Harbour");
    for (auto* hint : { "", "Space play" })
    {
        header.setHint (hint);
        for (int width = 200; width < 1600; width += 10)
        {
            header.setSize (width, 38);
            juce::RectangleList<int> taken;
            for (auto* child : header.getChildren())
            {
                EXPECT_FALSE (child->isVisible() && taken.intersectsRectangle (child->getBounds())) << width;
                if (child->isVisible())
                    taken.add (child->getBounds());
            }
        }
    }
}

TEST (QvxHeaderBar, EveryPartReportsItsClicks)
{
    QvxHeaderBar header;
    header.setSize (1440, 38);
    header.setStatusText ("Midnight Harbour");
    juce::StringArray reported;
    header.onWordmarkClicked = [&] { reported.add ("wordmark"); };
    header.onShowStemFolder = [&] { reported.add ("show"); };
    header.onCopyStemPath = [&] { reported.add ("copy"); };
    header.tabs.onTabChosen = [&] (int index) { reported.add ("tab " + juce::String (index)); };

    TestMouse mouse (header);
    mouse.clickAt (header, { 40, 18 });
    for (auto* child : header.getChildren())
    {
        if (child->getName() != "stemFolderButton")
            continue;
        mouse.click (*child);
        mouse.click (*child, juce::ModifierKeys::rightButtonModifier);
    }

    const auto clickTab = [&] (int index)
    { mouse.clickAt (header.tabs, header.tabs.getTabBounds (index).getCentre()); };
    clickTab (0); // shown already
    header.setArrangementTabEnabled (false);
    clickTab (1);
    header.setArrangementTabEnabled (true);
    clickTab (1);
    EXPECT_EQ (reported.joinIntoString (", "), "wordmark, show, copy, tab 1");

    header.setSize (640, 38); // without the wordmark, the tabs begin here
    mouse.clickAt (header, { 40, 18 });
    EXPECT_EQ (reported[4], "tab 0");
}
