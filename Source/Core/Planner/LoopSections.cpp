#include "Planner/LoopSections.h"

#include "Numbers/NumberRules.h"
#include "Planner/TemplateFitting.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

namespace tarnik
{

/** A bar in which a section could start. */
struct SectionStart
{
    int bar = 1;
    int cost = 0; ///< of the best way to start this section here and all others before it
    std::size_t previous = 0; ///< where that way starts the section before: its place among the possible starts
};

static int costOfLength (const FittedSection& section, int bars) { return std::abs (bars - section.bars); }

static int costInsideLoop (const FittedSection& section) { return isDropLike (section.key) ? 1000 : phraseBars + 1; }

/** All bars in which the next section could start. */
static std::vector<SectionStart> possibleStarts (const FittedSection& section,
                                                 const FittedSection& sectionBefore,
                                                 const std::vector<SectionStart>& startsBefore,
                                                 int lastBar,
                                                 int loopBars)
{
    std::vector<SectionStart> starts;

    for (auto bar = 1 + phraseBars; bar + phraseBars <= lastBar + 1; ++bar)
    {
        const auto barInLoop = (bar - 1) % loopBars;
        SectionStart best { bar, INT_MAX, 0 };

        for (std::size_t i = 0; i < startsBefore.size() && startsBefore[i].bar + phraseBars <= bar; ++i)
        {
            const auto& before = startsBefore[i];
            const auto cost = before.cost + costOfLength (sectionBefore, bar - before.bar);

            if (cost < best.cost)
                best = { bar, cost, i };
        }

        if (barInLoop % phraseBars == 0 && best.cost < INT_MAX)
            starts.push_back ({ bar, best.cost + (barInLoop == 0 ? 0 : costInsideLoop (section)), best.previous });
    }

    return starts;
}

void startSectionsWithLoops (std::vector<FittedSection>& sections, int loopBars)
{
    if (sections.empty() || loopBars <= phraseBars)
        return;

    const auto lastBar = sections.back().endBar;
    std::vector<std::vector<SectionStart>> starts { { SectionStart() } };

    for (std::size_t i = 1; i < sections.size(); ++i)
        starts.push_back (possibleStarts (sections[i], sections[i - 1], starts.back(), lastBar, loopBars));

    if (starts.back().empty())
        return;

    const auto fullCost = [&] (const SectionStart& start)
    { return start.cost + costOfLength (sections.back(), lastBar + 1 - start.bar); };
    auto best = std::ranges::min_element (starts.back(), {}, fullCost) - starts.back().begin();

    for (auto i = sections.size() - 1; i > 0; --i)
    {
        const auto& start = starts[i][static_cast<std::size_t> (best)];
        sections[i].startBar = start.bar;
        sections[i - 1].endBar = start.bar - 1;
        best = static_cast<std::ptrdiff_t> (start.previous);
    }

    for (auto& section : sections)
        section.bars = section.endBar - section.startBar + 1;
}

} // namespace tarnik
