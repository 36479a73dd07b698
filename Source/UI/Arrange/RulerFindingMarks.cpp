#include "Arrange/RulerFindingMarks.h"

static bool overlaps (const RulerFindingDot& dot, const RulerSection& section)
{
    return dot.fromBar < section.endBar && section.startBar < dot.toBar;
}

/** Anything else counts as good. */
static int severityRank (int tone) { return tone == 0 || tone == 1 ? tone : 2; }

std::optional<RulerDotMark> markForSection (const RulerSection& section,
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
