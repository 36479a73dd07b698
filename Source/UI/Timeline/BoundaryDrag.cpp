#include "Timeline/BoundaryDrag.h"

#include "Kit/Rounding.h"
#include "Numbers/NumberRules.h"

BoundaryDrag::BoundaryDrag (const std::vector<RulerSection>& sections, int heldSection, int shownPlan)
    : dragPlan (shownPlan),
      dragIndex (heldSection)
{
    const auto& section = sections[static_cast<size_t> (dragIndex)];
    previousStart = sections[static_cast<size_t> (dragIndex - 1)].startBar;
    sectionEnd = section.toBar;
    startAtPress = section.startBar;
    currentStart = section.startBar;
}

bool BoundaryDrag::moveTo (double bar, bool snapToPhrases)
{
    constexpr int fewestBars = 4;
    const auto earliest = previousStart + fewestBars, latest = sectionEnd - fewestBars;
    if (latest < earliest)
        return false;

    const auto nearest = roundAwayFromZero (bar);
    const auto newStart =
        juce::jlimit (earliest, latest, snapToPhrases ? tarnik::roundToPhraseStart (nearest) : nearest);
    return std::exchange (currentStart, newStart) != newStart;
}

juce::String BoundaryDrag::getDragLabel() const
{
    return juce::String (currentStart - previousStart) + " | " + juce::String (sectionEnd - currentStart);
}
