#include "Planner/VersionLength.h"

#include "Numbers/NumberRules.h"
#include "Planner/Audibility.h"
#include "Planner/TemplateFitting.h"

#include <algorithm>
#include <cmath>

namespace tarnik
{

int maxBarsForDuration (double bars, double secondsPerBar, bool isLimited)
{
    return static_cast<int> (isLimited && secondsPerBar > 0 ? std::floor (330 / secondsPerBar) : bars);
}

int minBarsForSections (int sections) { return 4 * sections; }

int minBarsForTemplate (const TemplateRecord& templateRecord)
{
    return minBarsForSections (static_cast<int> (templateRecord.sections.size()));
}

int materialBars (const PlannerInput& input, int targetBars)
{
    const auto level = carryingLevel (input.tracks);
    const auto isLoud = [&] (int bar)
    { return std::ranges::any_of (input.tracks, [=] (const auto& track) { return track.barLevel (bar) >= level; }); };
    auto bars = static_cast<int> (input.sourceBars);

    if (input.isLoop || targetBars <= bars || isLoud (bars))
        return bars;

    // What rings out at the end of a sketch would be a hole where its version goes on.
    while (bars > 1 && ! isLoud (bars))
        --bars;

    return bars;
}

/** Loops have no length of their own: the template gives them one, and it ends with a whole loop. */
static int lengthForLoops (const TemplateRecord& templateRecord, bool limitBreakdowns, int longest, int loopBars)
{
    int bars = 0;

    for (const auto& section : fitTemplateToLength (templateRecord, templateRecord.totalBars, limitBreakdowns))
        bars += section.bars;

    bars = std::min (bars > 0 ? bars : roundToPhraseStart (std::min (longest, 128)), longest);
    return bars > loopBars ? bars - bars % loopBars : bars;
}

int versionLength (const PlannerInput& input, const ProposalOptions& options, const TemplateRecord& templateRecord)
{
    const auto sourceBars = static_cast<int> (input.sourceBars);
    const auto longest = maxBarsForDuration (sourceBars, input.secondsPerBar, true);
    auto bars = sourceBars;

    if (options.targetBars > 0)
        bars = std::min (options.targetBars, input.isLoop ? longest : sourceBars);
    else if (input.isLoop)
        bars = lengthForLoops (templateRecord, options.limitBreakdowns, longest, sourceBars);
    else if (sourceBars > longest + 16)
        bars = roundToPhraseStart (longest) - 1;

    return std::max (bars, minBarsForTemplate (templateRecord));
}

} // namespace tarnik
