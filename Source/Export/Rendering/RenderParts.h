#pragma once

#include "Rendering/ExportInputs.h"

/** Samples from a start on. */
struct SampleRange
{
    std::int64_t start = 0;
    std::int64_t length = 0;
};

/** Whether there is a version to render. */
bool hasVersion (const ExportInputs& inputs);

/** Length of a rendered version in samples. It rings on for half a second behind the last bar. 0 when that is more than a
    buffer holds.
*/
int renderLength (const ExportInputs& inputs, double sampleRate);

/** A version in parts of ten seconds or more, as many as there are. Each can be rendered on its own, as no transition leaves
    it.
*/
std::vector<SampleRange> renderParts (const ExportInputs& inputs, double sampleRate);

/** Makes room for a rendered version in a buffer, with two silent channels. */
void makeRoomForRender (juce::AudioBuffer<float>& buffer, int length);
