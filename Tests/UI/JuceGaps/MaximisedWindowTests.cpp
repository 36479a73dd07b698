#include "JuceGaps/MaximisedWindow.h"

#include <X11/Xlib.h>
#include <gtest/gtest.h>

/** The test plays the window manager, which does nothing yet. */
TEST (MaximisedWindow, StaysOnTheScreenWhereItWasPutWhileTheWindowManagerIsBusy)
{
    auto* display = XOpenDisplay (nullptr);
    const auto desktop = XCreateSimpleWindow (display, DefaultRootWindow (display), 0, 0, 2000, 500, 0, 0, 0);
    XSelectInput (display, desktop, SubstructureRedirectMask);
    XSync (display, 0);

    struct Window : juce::ResizableWindow
    {
        using ResizableWindow::getDesktopWindowStyleFlags, ResizableWindow::ResizableWindow;
    };
    Window window ({}, false);
    window.setUsingNativeTitleBar (true);
    window.addToDesktop (window.getDesktopWindowStyleFlags(), reinterpret_cast<void*> (desktop));
    window.setBounds (1200, 50, 300, 200);
    maximise (window);
    window.removeFromDesktop();
    XSync (display, 0);

    auto wantedPlace = 0;
    for (XEvent event; XPending (display) > 0;)
    {
        XNextEvent (display, &event);
        if (event.type == ConfigureRequest)
            wantedPlace = event.xconfigurerequest.x;
    }
    EXPECT_EQ (wantedPlace, 1200);
    XCloseDisplay (display);
}
