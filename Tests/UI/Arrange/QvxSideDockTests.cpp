#include "Arrange/QvxSideDock.h"

#include "Kit/QuorvexLookAndFeel.h"
#include "Support/Pictures.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

TEST (QvxSideDock, Pictures)
{
    QuorvexLookAndFeel look;
    juce::LookAndFeel::setDefaultLookAndFeel (&look);
    {
        QvxSideDock dock;
        dock.setSize (356, 700);
        writePicture (dock, "Side dock");
        dock.controls.setReverseSwell (true);
        TestMouse mouse (dock);
        mouse.moveTo (dock.controls, { 80, 410 });
        mouse.press();
        mouse.release();
        writePicture (dock, "Side dock, swell");
        dock.setCollapsed (true);
        dock.setSize (30, 700);
        writePicture (dock, "Side dock, collapsed");
    }
    juce::LookAndFeel::setDefaultLookAndFeel (nullptr);
}
