#include "Rendering/RenderParts.h"

#include "Analysis/BarGrid.h"
#include "Basics/LargeMemory.h"
#include "Transitions/IndependentStretches.h"

#include <cmath>
#include <limits>

bool hasVersion (const ExportInputs& inputs)
{
    return inputs.tracks != nullptr && inputs.sources != nullptr && inputs.analysis != nullptr
           && inputs.version != nullptr && inputs.analysis->measurements.secondsPerBar > 0 && inputs.version->built;
}

int renderLength (const ExportInputs& inputs, double sampleRate)
{
    const auto seconds = inputs.version->bars * inputs.analysis->measurements.secondsPerBar + tarnik::ringOutSeconds;
    const auto samples = std::ceil (seconds * sampleRate);
    return samples > 0 && samples <= std::numeric_limits<int>::max() ? static_cast<int> (samples) : 0;
}

std::vector<SampleRange> renderParts (const ExportInputs& inputs, double sampleRate)
{
    constexpr auto shortestSeconds = 10.0;

    const auto bars = inputs.version->bars;
    const ClipTiming timing { inputs.analysis->measurements.secondsPerBar * sampleRate, 0, 0, sampleRate };
    const auto gestures = inputs.gestures != nullptr ? *inputs.gestures : tarnik::gestures::Gestures();
    std::vector<SampleRange> parts { {} };

    for (const auto& stretch : independentStretches (bars, gestures, timing))
    {
        const auto end = timing.targetOf (stretch.lastBar + 1);
        parts.back().length = end - parts.back().start;

        if (static_cast<double> (parts.back().length) >= shortestSeconds * sampleRate && stretch.lastBar < bars)
            parts.push_back ({ end, 0 });
    }

    parts.back().length = renderLength (inputs, sampleRate) - parts.back().start;
    return parts;
}

void makeRoomForRender (juce::AudioBuffer<float>& buffer, int length)
{
    buffer.setSize (0, 0);
    buffer.setSize (2, length, false, true);
    useLargePages (buffer.getWritePointer (0), 2 * sizeof (float) * static_cast<std::size_t> (length));
}
