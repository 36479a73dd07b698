#include "Shell/QvxHeaderBar.h"

#include "Kit/QuorvexLookAndFeel.h"
#include "Shell/QvxBusyOverlay.h"
#include "Support/Pictures.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

TEST (QvxHeaderBar, Pictures)
{
    QuorvexLookAndFeel look;
    juce::LookAndFeel::setDefaultLookAndFeel (&look);
    {
        juce::Component window;
        window.setSize (1440, 400);
        QvxHeaderBar headers[5];
        int y = 0;
        for (auto width : { 1440, 1024, 900, 700, 560 })
        {
            auto& header = headers[y / 50];
            header.setStatusText ("Midnight Harbour (stems)");
            if (y != 50)
                header.setHint ("Space play");
            header.tabs.setCurrentTab (y / 50 % 2, false);
            header.setArrangementTabEnabled (y != 150);
            header.setBounds (0, y, width, 38);
            window.addAndMakeVisible (header);
            y += 50;
        }
        QvxBusyOverlay overlay;
        overlay.setBounds (0, 250, 1440, 150);
        window.addChildComponent (overlay);
        overlay.show ("Building new versions");
        writePicture (window, "Header bar");
    }
    juce::LookAndFeel::setDefaultLookAndFeel (nullptr);
}
