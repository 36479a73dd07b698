#include "Import/QvxPlanStrip.h"

#include "Kit/BoxPainter.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/QvxVisibleRange.h"
#include "Kit/Rounding.h"
#include "Kit/TabularDigits.h"

static constexpr int headerHeight = 13;
static constexpr int headerGap = 6;

void QvxPlanStrip::setPlan (TemplatePlan newPlan)
{
    plan = std::move (newPlan);
    repaint();
}

int QvxPlanStrip::getPreferredHeight() { return headerHeight + 60; }

juce::Rectangle<int> QvxPlanStrip::getBlock (int section) const
{
    constexpr int gap = 2, leastWidth = 3;
    const auto totalBars = totalTemplateRowBars (plan.sections);
    if (totalBars <= 0)
        return {};

    const auto edgeAfter = [&] (int sections)
    {
        const auto bars = totalTemplateRowBars ({ plan.sections.begin(), plan.sections.begin() + sections });
        return roundToEven (static_cast<double> (bars) / totalBars * getWidth());
    };
    const auto left = edgeAfter (section);
    return getLocalBounds()
        .withTrimmedTop (headerHeight + headerGap)
        .withX (left)
        .withWidth (juce::jmax (leastWidth, edgeAfter (section + 1) - left - gap));
}

void QvxPlanStrip::paint (juce::Graphics& g)
{
    const auto titleFont = plainFont (headerHeight);
    auto header = getLocalBounds().withHeight (headerHeight);
    g.setColour (Palette::text);
    g.setFont (titleFont);
    g.drawText (plan.name,
                header.removeFromLeft (textWidth (titleFont, plan.name)),
                juce::Justification::centredLeft,
                false);
    g.setColour (Palette::quietText);
    drawTabularText (g,
                     plainFont (11.0f),
                     describeBarCount (totalTemplateRowBars (plan.sections)),
                     header.withTrimmedLeft (9));

    for (int section = 0; section < static_cast<int> (plan.sections.size()); ++section)
        paintBlock (g, section);
}

void QvxPlanStrip::paintBlock (juce::Graphics& g, int section) const
{
    static const juce::Colour blockColour { 0xff6b7385 };
    constexpr int margin = 8, lineHeight = 10;
    const auto block = getBlock (section);
    if (block.isEmpty())
        return;

    drawBox (g, block, blockColour.withAlpha (0.08f), blockColour, 4.0f);

    const auto& row = plan.sections[static_cast<size_t> (section)];
    const juce::Graphics::ScopedSaveState state (g);
    g.reduceClipRegion (block);
    auto lines = block.withSizeKeepingCentre (block.getWidth(), 2 * lineHeight).reduced (margin, 0);
    g.setColour (Palette::softText);
    g.setFont (makeCapsFont (lineHeight));
    g.drawText (toUpperCaseLatin1 (row.word),
                lines.removeFromTop (lineHeight),
                juce::Justification::centredLeft,
                false);
    g.setColour (Palette::secondaryText);
    drawTabularText (g, plainFont (lineHeight), describeBarCount (row.bars), lines);
}
