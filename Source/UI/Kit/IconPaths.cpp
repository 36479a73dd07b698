#include "Kit/IconPaths.h"

static juce::Path bar (float x, float y, float width, float height)
{
    juce::Path path;
    path.addRectangle (x, y, width, height);
    return path;
}

static juce::Path polygon (std::initializer_list<juce::Point<float>> corners)
{
    juce::Path path;
    path.startNewSubPath (*corners.begin());
    for (auto corner : corners)
        path.lineTo (corner);
    path.closeSubPath();
    return path;
}

static juce::Path joined (const juce::Path& first, const juce::Path& second)
{
    auto path = first;
    path.addPath (second);
    return path;
}

/** Lines drawn with a round pen, as an outline that can be filled. */
static juce::Path stroked (const juce::Path& lines, float thickness)
{
    juce::Path outline;
    juce::PathStrokeType (thickness, juce::PathStrokeType::curved, juce::PathStrokeType::rounded)
        .createStrokedPath (outline, lines);
    return outline;
}

static juce::Path stroked (const char* lines, float thickness)
{
    return stroked (juce::Drawable::parseSVGPath (lines), thickness);
}

//==============================================================================
// Icons in a box of 24 units, unless they say otherwise.

static juce::Path gear()
{
    auto path = juce::Drawable::parseSVGPath (
        "M9.9 2h4.2l.45 2.62c.53.2 1.03.49 1.48.84l2.5-.93 2.1 3.64-2.05 1.7c.05.28.07.58.07.88s-.02.6-.07.88l2.05 "
        "1.7-2.1 3.64-2.5-.93c-.45.35-.95.64-1.48.84L14.1 22H9.9l-.45-2.62c-.53-.2-1.03-.49-1.48-.84l-2.5.93-2.1-3.64 "
        "2.05-1.7A6.6 6.6 0 0 1 5.35 12c0-.3.02-.6.07-.88l-2.05-1.7 2.1-3.64 2.5.93c.45-.35.95-.64 1.48-.84L9.9 2Zm2.1 "
        "6.4a3.6 3.6 0 1 0 0 7.2 3.6 3.6 0 0 0 0-7.2Z");
    path.setUsingNonZeroWinding (false);
    return path;
}

static juce::Path metronome()
{
    return stroked (
        "M14.153 8.188l-.72 -3.236a2.493 2.493 0 0 0 -4.867 0l-3.025 13.614a2 2 0 0 0 1.952 "
        "2.434h7.014a2 2 0 0 0 1.952 -2.434l-.524 -2.357m-4.935 1.791l9 -13M19 5a1 1 0 1 0 2 0a1 1 0 1 0 -2 0",
        2.0f);
}

static juce::Path questionMark()
{
    auto path = stroked ("M8.6 8.8a3.4 3.4 0 1 1 4.7 3.15c-.8.35-1.3 1.1-1.3 1.95v1.1", 2.0f);
    path.addEllipse (10.8f, 17.6f, 2.4f, 2.4f);
    return path;
}

static juce::Path list()
{
    juce::Path path;
    for (auto y : { 6.08f, 12.0f, 17.92f })
    {
        juce::Path line;
        line.startNewSubPath (8.96f, y);
        line.lineTo (20.0f, y);
        path.addPath (stroked (line, 2.0f));
        path.addEllipse (2.4f, y - 1.76f, 3.52f, 3.52f);
    }
    return path;
}

static juce::Path tag()
{
    auto path = polygon ({ { 11.6f, 2.0f }, { 21.0f, 2.0f }, { 21.0f, 12.4f }, { 12.0f, 21.4f }, { 2.6f, 12.0f } });
    path.addEllipse (14.8f, 5.2f, 3.8f, 3.8f);
    path.setUsingNonZeroWinding (false);
    return path;
}

/** In a box of 16 units. */
static juce::Path dragOut()
{
    auto path = stroked ("M7 3.5H4a1.5 1.5 0 0 0-1.5 1.5v7A1.5 1.5 0 0 0 4 13.5h7a1.5 1.5 0 0 0 1.5-1.5V9", 1.5f);
    path.addPath (stroked ("M6.5 9.5C7 6 9.5 4 13 4", 1.6f));
    path.addPath (stroked ("M10.6 1.8 13.4 4l-2.4 2.6", 1.6f));
    return path;
}

//==============================================================================
// Icons in a box of one unit.

static juce::Path triangleDown() { return polygon ({ { 0.0f, 0.0f }, { 1.0f, 0.0f }, { 0.5f, 0.55f } }); }

static juce::Path turnedTriangle (float quarterTurns)
{
    auto path = triangleDown();
    path.applyTransform (
        juce::AffineTransform::rotation (quarterTurns * juce::MathConstants<float>::halfPi, 0.5f, 0.275f));
    return path;
}

static juce::Path upAndDown()
{
    return joined (polygon ({ { 0.0f, 0.34f }, { 1.0f, 0.34f }, { 0.5f, 0.0f } }),
                   polygon ({ { 0.0f, 0.66f }, { 1.0f, 0.66f }, { 0.5f, 1.0f } }));
}

static juce::Path toStart()
{
    return joined (bar (0.0f, 0.0f, 0.16f, 1.0f), polygon ({ { 1.0f, 0.0f }, { 1.0f, 1.0f }, { 0.22f, 0.5f } }));
}

static juce::Path grip()
{
    constexpr float dot = 3.0f / 13.0f, distance = 5.0f / 13.0f;
    juce::Path path;
    for (auto row : { 0.0f, 1.0f, 2.0f })
        for (auto column : { 0.0f, 1.0f })
            path.addEllipse (column * distance, row * distance, dot, dot);
    return path;
}

//==============================================================================
// Icons made of bars, which never get thinner than a pixel.

static juce::Path minus (float size)
{
    const auto thickness = juce::jmax (1.0f, 0.16f * size);
    return bar (0.0f, (size - thickness) * 0.5f, size, thickness);
}

static juce::Path plus (float size)
{
    const auto thickness = juce::jmax (1.0f, 0.16f * size);
    return joined (minus (size), bar ((size - thickness) * 0.5f, 0.0f, thickness, size));
}

static juce::Path cross (float size)
{
    const auto thickness = juce::jmax (1.0f, 0.14f * size);
    const auto stroke = bar (0.0f, (size - thickness) * 0.5f, size, thickness);
    juce::Path path;
    for (auto angle : { 0.25f, -0.25f })
        path.addPath (
            stroke,
            juce::AffineTransform::rotation (angle * juce::MathConstants<float>::pi, size * 0.5f, size * 0.5f));
    return path;
}

//==============================================================================
FolderIconParts makeFolderIconParts (float size)
{
    FolderIconParts parts {
        polygon ({ { 0.5f, 1.5f }, { 5.0f, 1.5f }, { 6.5f, 3.0f }, { 13.5f, 3.0f }, { 13.5f, 5.0f }, { 0.5f, 5.0f } }),
        bar (0.5f, 5.5f, 13.0f, 5.5f)
    };
    for (auto* part : { &parts.tab, &parts.body })
        part->applyTransform (juce::AffineTransform::scale (size / 14.0f));
    return parts;
}

juce::Path makeIconPath (IconKind kind, float size)
{
    const auto fromBox = [size] (juce::Path path, float boxSize)
    {
        path.applyTransform (juce::AffineTransform::scale (size / boxSize));
        return path;
    };

    switch (kind)
    {
        case IconKind::none: return {};
        case IconKind::play: return fromBox (polygon ({ { 0.0f, 0.0f }, { 0.0f, 1.0f }, { 0.86f, 0.5f } }), 1.0f);
        case IconKind::pause:
            return fromBox (joined (bar (0.0f, 0.0f, 0.3f, 1.0f), bar (0.7f, 0.0f, 0.3f, 1.0f)), 1.0f);
        case IconKind::stop: return fromBox (bar (0.0f, 0.0f, 0.82f, 0.82f), 1.0f);
        case IconKind::plus: return plus (size);
        case IconKind::minus: return minus (size);
        case IconKind::gear: return fromBox (gear(), 24.0f);
        case IconKind::cross: return cross (size);
        case IconKind::triangleDown: return fromBox (triangleDown(), 1.0f);
        case IconKind::triangleLeft: return fromBox (turnedTriangle (1.0f), 1.0f);
        case IconKind::triangleRight: return fromBox (turnedTriangle (-1.0f), 1.0f);
        case IconKind::metronome: return fromBox (metronome(), 24.0f);
        case IconKind::upAndDown: return fromBox (upAndDown(), 1.0f);
        case IconKind::questionMark: return fromBox (questionMark(), 24.0f);
        case IconKind::list: return fromBox (list(), 24.0f);
        case IconKind::tag: return fromBox (tag(), 24.0f);
        case IconKind::folder:
        {
            const auto parts = makeFolderIconParts (size);
            return joined (parts.body, parts.tab);
        }
        case IconKind::toStart: return fromBox (toStart(), 1.0f);
        case IconKind::dragOut: return fromBox (dragOut(), 16.0f);
        case IconKind::grip: return fromBox (grip(), 1.0f);
    }
    return {};
}

void drawIcon (juce::Graphics& g, IconKind kind, float size, juce::Point<float> centre, juce::Colour colour)
{
    const auto whole = makeIconPath (kind, size);
    const auto toCentre = juce::AffineTransform::translation (centre - whole.getBounds().getCentre());

    g.setColour (colour);
    if (kind != IconKind::folder)
    {
        g.fillPath (whole, toCentre);
        return;
    }

    const auto parts = makeFolderIconParts (size);
    g.fillPath (parts.body, toCentre);
    g.setColour (colour.withMultipliedAlpha (0.6f));
    g.fillPath (parts.tab, toCentre);
}

juce::Path makeTrianglePath (float width, float height)
{
    juce::Path path;
    path.startNewSubPath (-width * 0.5f, -height * 0.5f);
    path.lineTo (width * 0.5f, 0.0f);
    path.lineTo (-width * 0.5f, height * 0.5f);
    return path;
}
