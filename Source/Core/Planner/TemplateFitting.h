#pragma once

#include "Planner/FittedSection.h"
#include "Planner/TemplateRecord.h"

#include <string_view>
#include <vector>

namespace tarnik
{

/** Whether a section is a high point of the piece: a drop of any kind or a chorus. */
bool isDropLike (std::string_view key);

/** Fits a template to a length in bars; sections keep to whole phrases of four bars as far as possible.

    With limitBreakdowns, breakdowns get at most 16 bars and the drops take the rest. Song forms have no such limit.
    A template without room to shrink or grow ends longer or shorter than asked.
*/
std::vector<FittedSection>
    fitTemplateToLength (const TemplateRecord& templateRecord, int targetBars, bool limitBreakdowns);

/** The same, but the last section takes what is left over from whole phrases, so that all others start on one.

    Exported material rings out: its length is seldom a whole number of phrases.
*/
std::vector<FittedSection>
    fitTemplateToPhrases (const TemplateRecord& templateRecord, int targetBars, bool limitBreakdowns);

/** Lays out a template with section lengths drawn by hand. Lengths that can't be used leave the template's own. */
std::vector<FittedSection> applyHandDrawnLengths (const TemplateRecord& templateRecord,
                                                  const std::vector<int>& lengths,
                                                  int targetBars,
                                                  bool limitBreakdowns,
                                                  HandPlanUse& status);

} // namespace tarnik
