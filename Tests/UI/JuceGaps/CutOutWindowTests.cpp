#include "Kit/QvxRoleChip.h"
#include "Support/MessageLoop.h"
#include "Support/TestMouse.h"
#include "UI/Kit/InstalledLook.h"

#include <X11/Xutil.h>
#include <X11/extensions/shape.h>

/** What one sees of a window on a desktop without a compositor, as that of the tests is. */
static juce::Rectangle<int> visiblePart (const juce::Component& window)
{
    auto* const display = XOpenDisplay (nullptr);
    int isCut, x, y, unused;
    unsigned int width, height, unusedSize;
    XShapeQueryExtents (display,
                        reinterpret_cast<::Window> (window.getWindowHandle()),
                        &isCut,
                        &x,
                        &y,
                        &width,
                        &height,
                        &unused,
                        &unused,
                        &unused,
                        &unusedSize,
                        &unusedSize);
    XCloseDisplay (display);
    return { x, y, static_cast<int> (width), static_cast<int> (height) };
}

TEST (CutOutWindow, TheBoxOfRolesHidesNothingAroundIt)
{
    const InstalledLook look;
    constexpr auto scale = 1.5f;
    juce::Desktop::getInstance().setGlobalScaleFactor (scale);
    QvxRoleChip chip (4, true);
    chip.setSize (80, 20);
    TestMouse mouse (chip);
    mouse.click (chip);

    juce::Component* box = nullptr;
    ASSERT_TRUE (waitUntil ([&] { return (box = juce::Component::getCurrentlyModalComponent()) != nullptr; }));
    EXPECT_TRUE (waitUntil ([&] { return visiblePart (*box).getX() > 0; }));

    const auto roles = (box->getChildComponent (0)->getBounds().toFloat() * scale).toNearestInt();
    EXPECT_TRUE (visiblePart (*box).contains (roles));
    box->exitModalState();
}
