#pragma once

#include <JuceHeader.h>

/** The program's icons. */
enum class IconKind
{
    none,
    play,
    pause,
    stop,
    plus,
    minus,
    gear,
    cross,
    triangleDown,
    triangleLeft,
    triangleRight,
    metronome,
    upAndDown,
    questionMark,
    list,
    tag,
    folder,
    toStart,
    dragOut, ///< an open box with an arrow that leaves it
    grip ///< two columns of three dots
};

/** The outline of an icon, to be filled. It fits a square of the given size at the origin. */
juce::Path makeIconPath (IconKind kind, float size);

/** The folder icon in its two parts, which are drawn in two strengths. */
struct FolderIconParts
{
    juce::Path tab, body;
};
FolderIconParts makeFolderIconParts (float size);

/** Draws an icon with the middle of its outline at a point. */
void drawIcon (juce::Graphics& g, IconKind kind, float size, juce::Point<float> centre, juce::Colour colour);

/** An open chevron that points to the right, centred on the origin, to be stroked. */
juce::Path makeTrianglePath (float width, float height);
