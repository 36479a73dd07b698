#include "JuceGaps/CutOutWindow.h"

#if JUCE_LINUX
    #include <X11/Xutil.h>
    #include <X11/extensions/shape.h>
    #undef KeyPress
    #include <juce_gui_basics/native/juce_XWindowSystem_linux.h>
    #include <span>

/** What an outline without hollows covers of each row of pixels. */
static std::vector<XRectangle> rowsInside (const juce::Path& outline)
{
    const auto size = outline.getBounds().getBottomRight().toInt() + juce::Point (2, 2);
    juce::Image mask (juce::Image::SingleChannel, size.x, size.y, true, juce::SoftwareImageType());
    {
        juce::Graphics g (mask);
        g.fillPath (outline);
    }

    const juce::Image::BitmapData pixels (mask, juce::Image::BitmapData::readOnly);
    const auto isInside = [] (juce::uint8 alpha) { return alpha > 127; };
    std::vector<XRectangle> rows;

    for (int y = 0; y < size.y; ++y)
    {
        const std::span row (pixels.getLinePointer (y), static_cast<std::size_t> (size.x));
        const auto left = std::ranges::find_if (row, isInside) - row.begin();
        const auto width = std::ranges::count_if (row, isInside);
        rows.push_back ({ static_cast<short> (left), static_cast<short> (y), static_cast<unsigned short> (width), 1 });
    }

    return rows;
}

void cutOut (const juce::Component& window, const juce::Path& outline)
{
    auto* const display = juce::XWindowSystem::getInstance()->getDisplay();
    const auto* const native = window.getPeer();
    if (native == nullptr || XGetSelectionOwner (display, XInternAtom (display, "_NET_WM_CM_S0", 0)) != None)
        return;

    const auto scale = native->getPlatformScaleFactor() * window.getDesktopScaleFactor();
    auto inPixels = outline;
    inPixels.applyTransform (juce::AffineTransform::scale (static_cast<float> (scale)));
    auto rows = rowsInside (inPixels);
    XShapeCombineRectangles (display,
                             reinterpret_cast<::Window> (native->getNativeHandle()),
                             ShapeBounding,
                             0,
                             0,
                             rows.data(),
                             static_cast<int> (rows.size()),
                             ShapeSet,
                             YXSorted);
}
#else
void cutOut (const juce::Component&, const juce::Path&) {}
#endif
