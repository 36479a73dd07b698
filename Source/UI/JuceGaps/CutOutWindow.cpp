#include "JuceGaps/CutOutWindow.h"

#if JUCE_LINUX
    #include <X11/Xutil.h>
    #include <X11/extensions/shape.h>
    #undef KeyPress
    #include <juce_gui_basics/native/juce_XWindowSystem_linux.h>

void cutOut (const juce::Component& window, const juce::Path& outline)
{
    auto* const display = juce::XWindowSystem::getInstance()->getDisplay();
    const auto* const native = window.getPeer();
    if (native == nullptr || XGetSelectionOwner (display, XInternAtom (display, "_NET_WM_CM_S0", 0)) != None)
        return;

    const auto toPixels = juce::AffineTransform::scale (
        static_cast<float> (native->getPlatformScaleFactor() * window.getDesktopScaleFactor()));
    std::vector<XPoint> corners;
    for (juce::PathFlatteningIterator line (outline, toPixels); line.next();)
        corners.push_back ({ static_cast<short> (std::lround (line.x2)), static_cast<short> (std::lround (line.y2)) });

    auto* const inside = XPolygonRegion (corners.data(), static_cast<int> (corners.size()), WindingRule);
    XShapeCombineRegion (display,
                         reinterpret_cast<::Window> (native->getNativeHandle()),
                         ShapeBounding,
                         0,
                         0,
                         inside,
                         ShapeSet);
    XDestroyRegion (inside);
}
#else
void cutOut (const juce::Component&, const juce::Path&) {}
#endif
