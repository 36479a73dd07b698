#include "JuceGaps/DesktopDrags.h"

#include "Support/MessageLoop.h"

#include <JuceHeader.h>
#include <X11/Xlib.h>
#include <gtest/gtest.h>

/** The test plays the desktop, which has a window of its own for what is dragged. */
struct WaylandDrags : testing::Test
{
    WaylandDrags()
    {
        window.addToDesktop (0);
        joinWaylandDrags();
    }

    ~WaylandDrags() override { XCloseDisplay (display); }

    Atom atom (const char* name) const { return XInternAtom (display, name, 0); }

    /** What the program's window answers to an event. */
    XEvent answerTo (XEvent event) const
    {
        XSendEvent (display, reinterpret_cast<::Window> (window.getWindowHandle()), 0, 0, &event);
        if (waitUntil ([&] { return XPending (display) > 0; }))
            XNextEvent (display, &event);
        return event;
    }

    juce::Component window;
    ::Display* const display = XOpenDisplay (nullptr);
    const ::Window desktop = XCreateSimpleWindow (display, DefaultRootWindow (display), 0, 0, 1, 1, 0, 0, 0);
};

TEST_F (WaylandDrags, MayFollowNewerRulesThanJuceKnows)
{
    XEvent drag {};
    drag.xclient.type = ClientMessage;
    drag.xclient.window = reinterpret_cast<::Window> (window.getWindowHandle());
    drag.xclient.message_type = atom ("XdndEnter");
    drag.xclient.format = 32;
    drag.xclient.data.l[0] = static_cast<long> (desktop);
    drag.xclient.data.l[1] = 5 << 24;
    drag.xclient.data.l[2] = static_cast<long> (atom ("text/uri-list"));

    EXPECT_EQ (answerTo (drag).xclient.message_type, atom ("XdndStatus"));
}

TEST_F (WaylandDrags, TellWhatIsDraggedOutOfTheWindow)
{
    XEvent request {};
    request.xselectionrequest.type = SelectionRequest;
    request.xselectionrequest.owner = reinterpret_cast<::Window> (window.getWindowHandle());
    request.xselectionrequest.requestor = desktop;
    request.xselectionrequest.selection = atom ("XdndSelection");
    request.xselectionrequest.target = atom ("TARGETS");
    request.xselectionrequest.property = atom ("answer");

    EXPECT_EQ (answerTo (request).xselection.property, atom ("answer"));
}
