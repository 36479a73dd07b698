#include "JuceGaps/DesktopDrags.h"

#if JUCE_LINUX
    #include <X11/Xatom.h>
    #include <X11/Xlibint.h>
    #undef KeyPress
    #undef min
    #undef max
    #include <juce_gui_basics/native/juce_XWindowSystem_linux.h>

/** What reads an event that the display has sent. It says whether the event is to be handled. */
using Reader = Bool (*) (::Display*, XEvent*, xEvent*);

static Reader readUsualMessage, readUsualRequest;
static juce::XWindowSystemUtilities::Atoms atoms;

/** The desktop begins each drag with the newest version of the rules, whatever a window asks for, and JUCE refuses what is newer
    than its own. All that it needs is the same in both. */
static Bool readMessage (::Display* display, XEvent* event, xEvent* sent)
{
    constexpr auto known = static_cast<long> (atoms.DndVersion);
    constexpr auto versionPlace = 24;

    const auto isToBeHandled = readUsualMessage (display, event, sent);
    auto& versionAndFlags = event->xclient.data.l[1];

    if (event->xclient.message_type == atoms.XdndEnter && versionAndFlags >> versionPlace > known)
        versionAndFlags = known << versionPlace | (versionAndFlags & 1);

    // JUCE would take the end of a drag that is forgotten for that of the next one.
    const auto isFromOtherProgram = event->xclient.data.l[0] != static_cast<long> (event->xclient.window);
    return event->xclient.message_type == atoms.XdndFinished && isFromOtherProgram ? 0 : isToBeHandled;
}

static void tellThatItIsAFile (const XSelectionRequestEvent& request)
{
    const auto file = XInternAtom (request.display, "text/uri-list", 0);
    XChangeProperty (request.display,
                     request.requestor,
                     request.property,
                     XA_ATOM,
                     32,
                     PropModeReplace,
                     reinterpret_cast<const unsigned char*> (&file),
                     1);

    XEvent answer {};
    answer.xselection.type = SelectionNotify;
    answer.xselection.requestor = request.requestor;
    answer.xselection.selection = request.selection;
    answer.xselection.target = request.target;
    answer.xselection.property = request.property;
    answer.xselection.time = request.time;
    XSendEvent (request.display, request.requestor, 0, 0, &answer);
    XFlush (request.display);
}

/** The desktop asks what is dragged. JUCE gives no answer, and GNOME's file manager crashes when the drag comes over it. */
static Bool readRequest (::Display* display, XEvent* event, xEvent* sent)
{
    const auto isToBeHandled = readUsualRequest (display, event, sent);
    const auto& request = event->xselectionrequest;

    if (request.selection != atoms.XdndSelection || request.target != atoms.targets)
        return isToBeHandled;

    juce::MessageManager::callAsync ([request] { tellThatItIsAFile (request); });
    return 0;
}

static void replaceReader (::Display* display, int event, Reader own, Reader& usual)
{
    if (auto* replaced = XESetWireToEvent (display, event, own); replaced != own)
        usual = replaced;
}

void joinWaylandDrags()
{
    const auto& system = *juce::XWindowSystem::getInstance();

    if (auto* display = system.getDisplay())
    {
        atoms = system.getAtoms();
        replaceReader (display, ClientMessage, readMessage, readUsualMessage);
        replaceReader (display, SelectionRequest, readRequest, readUsualRequest);
    }
}

void offerOnlyCopies (juce::Component& source)
{
    const auto& system = *juce::XWindowSystem::getInstance();
    const auto copy = system.getAtoms().XdndActionCopy;
    XChangeProperty (system.getDisplay(),
                     reinterpret_cast<::Window> (source.getWindowHandle()),
                     system.getAtoms().XdndActionList,
                     XA_ATOM,
                     32,
                     PropModeReplace,
                     reinterpret_cast<const unsigned char*> (&copy),
                     1);
}

void forgetDrag (juce::Component& source)
{
    const auto& system = *juce::XWindowSystem::getInstance();
    const auto window = reinterpret_cast<::Window> (source.getWindowHandle());

    for (const auto answer : { system.getAtoms().XdndStatus, system.getAtoms().XdndFinished })
    {
        XEvent event {};
        event.xclient.type = ClientMessage;
        event.xclient.window = window;
        event.xclient.message_type = answer;
        event.xclient.format = 32;
        event.xclient.data.l[0] = static_cast<long> (window);
        XSendEvent (system.getDisplay(), window, 0, 0, &event);
    }
    XFlush (system.getDisplay());
}

juce::String dragName (const juce::File& file) { return juce::URL (file).toString (false); }
#else
void joinWaylandDrags() {}

void offerOnlyCopies (juce::Component&) {}
void forgetDrag (juce::Component&) {}
juce::String dragName (const juce::File& file) { return file.getFullPathName(); }
#endif
