#pragma once

#include <JuceHeader.h>

/** What can be dropped, and what it becomes. */
enum class MaterialPicture
{
    mixToSections,
    loopsToArrangement,
    sessionToArrangement,
    stemsToVariants
};

inline constexpr int materialPictureWidth = 115;

/** Draws a small picture of the material, an arrow, and what the program makes of it, from the left of the area. */
void drawMaterialPicture (juce::Graphics& g, MaterialPicture picture, juce::Rectangle<int> area, float alpha);
