#include "Planner/VersionLength.h"

#include "Numbers/NumberRules.h"
#include "Planner/TemplateFitting.h"

#include <algorithm>
#include <cmath>

namespace tarnik
{

int maxBarsForDuration (double bars, double secondsPerBar, bool isLimited)
{
    return static_cast<int> (isLimited && secondsPerBar > 0 ? std::floor (330 / secondsPerBar) : bars);
}

int minBarsForTemplate (const TemplateRecord& templateRecord)
{
    return 4 * static_cast<int> (templateRecord.sections.size());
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
