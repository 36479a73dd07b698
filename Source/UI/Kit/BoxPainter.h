#pragma once

#include <JuceHeader.h>

/** The box that fields, buttons, cards and panels are drawn with: a filled rounded rectangle and, on the rectangle inset
    by half a pixel so that it stays sharp, its outline. */
void drawBox (juce::Graphics& g,
              juce::Rectangle<float> area,
              juce::Colour fill,
              juce::Colour outline,
              float corner,
              float thickness = 1.0f);
void drawBox (juce::Graphics& g,
              juce::Rectangle<int> area,
              juce::Colour fill,
              juce::Colour outline,
              float corner,
              float thickness = 1.0f);

/** The outline of such a box alone. */
void outlineBox (juce::Graphics& g,
                 juce::Rectangle<float> area,
                 juce::Colour outline,
                 float corner,
                 float thickness = 1.0f);
void outlineBox (juce::Graphics& g,
                 juce::Rectangle<int> area,
                 juce::Colour outline,
                 float corner,
                 float thickness = 1.0f);
