#include "Timeline/RulerFindingMarks.h"

#include "Kit/Palette.h"

static bool overlaps (const RulerFindingDot& dot, const RulerSection& section)
{
    return dot.fromBar < section.toBar && section.startBar < dot.toBar;
}

/** Anything else counts as good. */
static int severityRank (int tone) { return tone == 0 || tone == 1 ? tone : 2; }

static std::optional<RulerDotMark> markForSection (const RulerSection& section,
                                                   const std::vector<RulerFindingDot>& dots,
                                                   int selectedId,
                                                   int visibleBars)
{
    const RulerFindingDot* worst = nullptr;
    const RulerFindingDot* selected = nullptr;
    for (auto& dot : dots)
    {
        if (! overlaps (dot, section))
            continue;
        if (dot.id == selectedId)
            selected = &dot;
        if (dot.toBar - dot.fromBar < visibleBars
            && (worst == nullptr || severityRank (dot.tone) < severityRank (worst->tone)))
            worst = &dot;
    }

    if (worst == nullptr || severityRank (worst->tone) == 2)
        return {};

    const auto& reported = selected != nullptr ? *selected : *worst;
    return RulerDotMark { {}, worst->tone, reported.id, selected != nullptr, reported.text };
}

std::vector<RulerDotMark>
    makeFindingMarks (const SectionTimeline& timeline, const std::vector<RulerFindingDot>& dots, int selectedId)
{
    std::vector<RulerDotMark> marks;
    for (auto& section : timeline.sections)
    {
        const auto block = timeline.blockOf (section);
        if (block.isEmpty())
            continue;

        if (auto mark = markForSection (section, dots, selectedId, timeline.visibleRange.barCount))
        {
            mark->bounds = { block.getX() + 1, block.getBottom() - 4, block.getWidth() - 2, 3 };
            marks.push_back (*mark);
        }
    }
    return marks;
}

void drawFindingMark (juce::Graphics& g, const RulerDotMark& mark)
{
    const auto bounds = mark.selected ? mark.bounds.withTop (mark.bounds.getY() - 1) : mark.bounds;
    g.setColour (Palette::toneColour (mark.tone).withAlpha (mark.selected ? 1.0f : 0.8f));
    g.fillRoundedRectangle (bounds.toFloat(), 1.5f);
}
