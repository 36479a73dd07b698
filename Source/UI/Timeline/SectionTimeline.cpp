#include "Timeline/SectionTimeline.h"

#include "Kit/Rounding.h"

int SectionTimeline::xOfBar (double bar) const
{
    return area.getX() + roundAwayFromZero (visibleRange.barToX (bar, area.getWidth()));
}

double SectionTimeline::barAt (int x) const
{
    return visibleRange.xToBar (static_cast<float> (x - area.getX()), area.getWidth());
}

juce::Rectangle<int> SectionTimeline::blockOf (const RulerSection& section) const
{
    const auto span = visibleRange.barSpanToRect (section.startBar, section.toBar, area);
    return span.getWidth() > 1 ? span.withTrimmedRight (1).withY (area.getY() + 4).withHeight (22)
                               : juce::Rectangle<int>();
}

int SectionTimeline::sectionAt (double bar) const
{
    const auto section =
        std::ranges::find_if (sections,
                              [bar] (auto& candidate) { return candidate.startBar <= bar && bar < candidate.toBar; });
    return section != sections.end() ? static_cast<int> (section - sections.begin()) : -1;
}

int SectionTimeline::boundaryAt (juce::Point<int> point) const
{
    constexpr int minimumBlockWidth = 6, furthestReach = 4;
    if (! area.withHeight (sectionBandHeight).contains (point))
        return -1;

    int nearest = -1, nearestDistance = furthestReach + 1;
    for (size_t index = 1; index < sections.size(); ++index)
    {
        const auto& before = sections[index - 1];
        const auto& section = sections[index];
        const auto narrower = juce::jmin (blockOf (before).getWidth(), blockOf (section).getWidth());
        const auto distance = std::abs (point.x - xOfBar (section.startBar));
        if (section.startBar == before.toBar && narrower >= minimumBlockWidth
            && distance <= juce::jmin (narrower / 3, furthestReach) && distance < nearestDistance)
        {
            nearest = static_cast<int> (index);
            nearestDistance = distance;
        }
    }
    return nearest;
}

void SectionTimeline::moveBoundary (int index, int bar)
{
    sections[static_cast<size_t> (index - 1)].toBar = bar;
    sections[static_cast<size_t> (index)].startBar = bar;
}
