#include "Arrange/ShownFindings.h"

#include "Kit/QvxVisibleRange.h"

#include <algorithm>
#include <numeric>

static bool needsAttention (const FindingRow& finding) { return finding.tone == 0; }

static bool isAboutWholePiece (const FindingRow& finding, int totalBars)
{
    return finding.toBar - finding.fromBar >= totalBars;
}

//==============================================================================
void ShownFindings::setFindings (std::vector<FindingRow> newFindings)
{
    findings = std::move (newFindings);
    hiddenFindings.assign (findings.size(), false);
}

const FindingRow* ShownFindings::getFinding (int index) const
{
    return juce::isPositiveAndBelow (index, findings.size()) ? &findings[static_cast<size_t> (index)] : nullptr;
}

bool ShownFindings::isFindingHidden (int index) const
{
    return getFinding (index) != nullptr && hiddenFindings[static_cast<size_t> (index)];
}

void ShownFindings::setFindingHidden (int index, bool shouldBeHidden)
{
    if (getFinding (index) != nullptr)
        hiddenFindings[static_cast<size_t> (index)] = shouldBeHidden;
}

//==============================================================================
std::vector<int> ShownFindings::findingsByStartBar() const
{
    std::vector<int> indices (findings.size());
    std::iota (indices.begin(), indices.end(), 0);
    std::stable_sort (indices.begin(),
                      indices.end(),
                      [this] (int a, int b) { return getFinding (a)->fromBar < getFinding (b)->fromBar; });
    return indices;
}

int ShownFindings::nextVisible() const
{
    auto order = findingsByStartBar();
    if (const auto selected = std::find (order.begin(), order.end(), selectedFinding); selected != order.end())
        std::rotate (order.begin(), selected + 1, order.end());

    const auto next =
        std::find_if (order.begin(), order.end(), [this] (int index) { return ! isFindingHidden (index); });
    return next != order.end() ? *next : -1;
}

int ShownFindings::firstNeedingAttention() const
{
    for (auto index : findingsByStartBar())
        if (needsAttention (*getFinding (index)))
            return index;
    return -1;
}

int ShownFindings::countNeedingAttention() const
{
    return static_cast<int> (std::count_if (findings.begin(), findings.end(), needsAttention));
}

//==============================================================================
std::vector<RulerFindingDot> ShownFindings::findingDots() const
{
    std::vector<RulerFindingDot> dots;
    for (const auto& finding : findings)
        dots.push_back (
            { finding.caption, finding.fromBar, finding.toBar, static_cast<int> (dots.size()), finding.tone });
    return dots;
}

std::vector<QvxFindingList::Item> ShownFindings::listItems (int totalBars) const
{
    std::vector<QvxFindingList::Item> items;
    for (const auto& finding : findings)
    {
        const auto bars = isAboutWholePiece (finding, totalBars) ? TRANS ("whole piece")
                                                                 : describeBars (finding.fromBar, finding.toBar - 1);
        items.push_back ({ finding.caption, bars, finding.tone, isFindingHidden (static_cast<int> (items.size())) });
    }
    return items;
}

juce::Range<int> ShownFindings::selectedBars (int totalBars) const
{
    const auto* finding = getFinding (selectedFinding);
    if (finding == nullptr || isAboutWholePiece (*finding, totalBars))
        return {};
    return { finding->fromBar, finding->toBar };
}
