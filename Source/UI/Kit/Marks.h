#pragma once

#include <JuceHeader.h>

/** The cross that removes or closes something, in the current colour; `reach` is its half width. */
void drawCross (juce::Graphics& g, juce::Point<float> centre, float reach = 4.0f);

/** The cross of a row in a list, on a dark box of its own while the mouse is over it. */
void drawRemoveCross (juce::Graphics& g, juce::Rectangle<int> square, bool underMouse);

/** Fills an area with thin rising lines in the current colour, `spacing` pixels apart. */
void drawHatching (juce::Graphics& g, juce::Rectangle<int> area, int spacing = 7);
