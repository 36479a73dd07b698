#include "Import/QvxStepDots.h"

#include "Kit/Callbacks.h"
#include "Kit/IconPaths.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Rounding.h"
#include "Kit/SetAndRepaint.h"

#include <numeric>

static constexpr int captionHeight = 11;
static constexpr int textGap = 8; ///< between a dot and its texts
static constexpr int linkLineWidth = 34;
static constexpr int lineGap = 10; ///< at both ends of the link's line
static constexpr int frameMs = 33;

static juce::Font captionFont() { return plainFont (captionHeight); }

//==============================================================================
void QvxStepDots::setSteps (std::vector<Step> newSteps)
{
    steps = std::move (newSteps);
    changeLayout();
}

void QvxStepDots::setCurrentStep (int index)
{
    auto newSteps = steps;
    for (int i = 0; auto& step : newSteps)
    {
        if (step.state != StepState::placeholder)
            step.state = i < index ? StepState::done : i == index ? StepState::current : StepState::upcoming;
        ++i;
    }
    setSteps (std::move (newSteps));
}

void QvxStepDots::setNumbered (bool shouldBeNumbered)
{
    if (setAndRepaint (*this, numbered, shouldBeNumbered))
        changeLayout();
}

void QvxStepDots::setHighlightHover (bool shouldHighlight)
{
    if (setAndRepaint (*this, highlightHover, shouldHighlight))
        changeLayout();
}

void QvxStepDots::setLinkText (const juce::String& newText)
{
    if (setAndRepaint (*this, linkText, newText))
        changeLayout();
}

void QvxStepDots::setAnimated (bool shouldBeAnimated)
{
    if (animated == shouldBeAnimated)
        return;

    animated = shouldBeAnimated;
    lightPlace = 0.5;
    updateTimer();
    repaintActiveConnector();
}

void QvxStepDots::setProgress (double newProgress)
{
    const auto limited = newProgress < 0.0 ? -1.0 : juce::jmin (newProgress, 1.0);
    if (juce::approximatelyEqual (progress, limited))
        return;

    progress = limited;
    repaintActiveConnector();
}

//==============================================================================
int QvxStepDots::currentStep() const
{
    for (auto index = static_cast<int> (steps.size()); --index >= 0;)
        if (steps[static_cast<size_t> (index)].state == StepState::current)
            return index;
    return -1;
}

/** The line that shows the progress of the current step: the one that leads into it, or out of the first step. */
int QvxStepDots::activeConnector() const
{
    const auto index = juce::jmax (1, currentStep());
    return currentStep() >= 0 && index < static_cast<int> (cells.size()) ? index : -1;
}

void QvxStepDots::repaintActiveConnector()
{
    if (const auto index = activeConnector(); index >= 0)
        repaint (cells[static_cast<size_t> (index)].connector);
}

void QvxStepDots::updateTimer()
{
    if (animated && activeConnector() >= 0)
        timer.startTimer (frameMs);
    else
        timer.stopTimer();
}

void QvxStepDots::moveLight()
{
    constexpr double passMs = 1300.0;
    lightPlace = std::fmod (lightPlace + frameMs / passMs, 1.0);
    repaintActiveConnector();
}

//==============================================================================
bool QvxStepDots::hasCaptions() const
{
    return std::ranges::any_of (steps, [] (auto& step) { return step.caption.isNotEmpty(); });
}

juce::Font QvxStepDots::titleFont (bool isCurrent) const
{
    const auto height = hasCaptions() ? 12.0f : 10.0f;
    return isCurrent ? boldFont (height) : plainFont (height);
}

int QvxStepDots::getPreferredHeight() const
{
    const auto titleHeight = juce::roundToInt (std::ceil (titleFont (false).getHeight()));
    const auto textHeight = hasCaptions() ? titleHeight + 1 + captionHeight : titleHeight;
    return juce::jmax (dotSize(), textHeight) + 2 * verticalRoom();
}

int QvxStepDots::stepWidth (const Step& step) const
{
    return dotSize() + textGap
           + juce::jmax (textWidth (titleFont (step.state == StepState::current), step.title),
                         textWidth (captionFont(), step.caption));
}

/** The widths of the steps. Where they leave no room for the link, the texts of all but the current one are cut, the longest
    first. */
std::vector<int> QvxStepDots::fittingWidths() const
{
    constexpr int leastTextWidth = 24, leastGap = 12;
    const auto room = getWidth() - 2 * sideRoom() - linkWidth() - leastGap * (static_cast<int> (steps.size()) - 1);
    std::vector<int> widths;
    for (auto& step : steps)
        widths.push_back (stepWidth (step));

    const auto leastWidth = dotSize() + textGap + leastTextWidth;
    for (auto widest = getWidth(); widest >= leastWidth && std::reduce (widths.begin(), widths.end()) > room; --widest)
        for (size_t index = 0; index < steps.size(); ++index)
            if (steps[index].state != StepState::current)
                widths[index] = juce::jmin (widths[index], widest);
    return widths;
}

int QvxStepDots::linkWidth() const
{
    if (linkText.isEmpty())
        return 0;
    return lineGap + linkLineWidth + lineGap + dotSize() + textGap + textWidth (titleFont (false), linkText);
}

void QvxStepDots::changeLayout()
{
    resized();
    repaint();
}

void QvxStepDots::resized()
{
    constexpr int lineMargin = 12;
    hoverOver (-1, false);
    cells.clear();

    const auto count = getWidth() > 0 ? static_cast<int> (steps.size()) : 0;
    const auto widths = fittingWidths();
    const auto stepsWidth = std::reduce (widths.begin(), widths.end());
    const auto room = juce::jmax (0, getWidth() - 2 * sideRoom() - stepsWidth - linkWidth());
    const auto gap = count > 1 ? room / (count - 1) : 0;

    auto x = sideRoom();
    for (int index = 0; index < count; ++index)
    {
        Cell cell;
        if (index > 0)
        {
            cell.connector = { x + lineMargin, getHeight() / 2, juce::jmax (0, gap - 2 * lineMargin), 1 };
            x += gap;
        }
        cell.area =
            getLocalBounds().reduced (0, verticalRoom()).withX (x).withWidth (widths[static_cast<size_t> (index)]);
        x = cell.area.getRight();
        cells.push_back (cell);
    }
    layoutLink();
    updateTimer();
}

void QvxStepDots::layoutLink()
{
    linkArea = linkLine = {};
    if (linkText.isEmpty())
        return;

    const auto stepsEnd = cells.empty() ? 0 : cells.back().area.getRight();
    const auto left = juce::jmax (stepsEnd, getWidth() - sideRoom() - linkWidth());
    linkLine = { left + lineGap, getHeight() / 2, linkLineWidth, 1 };
    linkArea = getLocalBounds()
                   .reduced (0, verticalRoom())
                   .withX (linkLine.getRight() + lineGap)
                   .withRight (left + linkWidth());
}

juce::Rectangle<int> QvxStepDots::getStepsArea() const
{
    juce::Rectangle<int> area;
    for (auto& cell : cells)
        area = area.getUnion (cell.area);
    return area;
}

//==============================================================================
int QvxStepDots::stepAt (juce::Point<int> point) const
{
    const auto cell =
        std::ranges::find_if (cells, [point] (auto& candidate) { return candidate.area.contains (point); });
    return onStepClicked != nullptr && cell != cells.end() ? static_cast<int> (cell - cells.begin()) : -1;
}

bool QvxStepDots::isOverLink (juce::Point<int> point) const
{
    return onLinkClicked != nullptr && linkArea.contains (point);
}

void QvxStepDots::hoverOver (int step, bool isOnLink)
{
    setMouseCursor (step >= 0 || isOnLink ? juce::MouseCursor::PointingHandCursor : juce::MouseCursor::NormalCursor);
    setAndRepaint (*this, hoveredStep, step);
    setAndRepaint (*this, overLink, isOnLink);
}

void QvxStepDots::mouseMove (const juce::MouseEvent& event)
{
    const auto isOnLink = isOverLink (event.getPosition());
    hoverOver (isOnLink ? -1 : stepAt (event.getPosition()), isOnLink);
}

void QvxStepDots::mouseExit (const juce::MouseEvent&) { hoverOver (-1, false); }

void QvxStepDots::mouseUp (const juce::MouseEvent& event)
{
    if (isOverLink (event.getPosition()))
        callSafely (onLinkClicked);
    else if (const auto step = stepAt (event.getPosition()); step >= 0)
        callSafely (onStepClicked, step);
}

//==============================================================================
void QvxStepDots::paint (juce::Graphics& g)
{
    for (int index = 0; index < static_cast<int> (cells.size()); ++index)
    {
        paintConnector (g, index);
        paintStep (g, index);
    }
    if (! linkArea.isEmpty())
        paintLink (g);
}

void QvxStepDots::paintConnector (juce::Graphics& g, int index) const
{
    const auto line = cells[static_cast<size_t> (index)].connector;
    if (line.isEmpty())
        return;

    const auto showsWork = animated && index == activeConnector();
    const auto isPassed = steps[static_cast<size_t> (index - 1)].state == StepState::done;
    g.setColour (isPassed && ! showsWork ? Palette::accentOutline : Palette::line);
    g.fillRect (line);

    if (showsWork)
    {
        g.setColour (Palette::accent);
        g.fillRect (line.withWidth (roundAwayFromZero (line.getWidth() * juce::jmax (0.0, progress))));
        paintLight (g, line);
    }
}

/** A short glow that comes in at the left end of the line and leaves at the right. */
void QvxStepDots::paintLight (juce::Graphics& g, juce::Rectangle<int> line) const
{
    const auto whole = line.toFloat();
    const auto length = whole.getWidth() * 0.35f;
    const auto left = whole.getX() + (whole.getWidth() + length) * static_cast<float> (lightPlace) - length;
    const auto middle = left + length * 0.5f;

    juce::ColourGradient glow (Palette::accent.withAlpha (0.0f),
                               left,
                               0.0f,
                               Palette::accent.withAlpha (0.0f),
                               left + length,
                               0.0f,
                               false);
    glow.addColour (0.5, Palette::accent);
    g.setGradientFill (glow);
    g.fillRect (whole.withWidth (length).withCentre ({ middle, whole.getCentreY() }).getIntersection (whole));
}

void QvxStepDots::paintStep (juce::Graphics& g, int index) const
{
    const auto isHighlighted =
        highlightHover && index == hoveredStep && steps[static_cast<size_t> (index)].state != StepState::current;
    auto area = cells[static_cast<size_t> (index)].area;
    if (isHighlighted)
    {
        g.setColour (Palette::hover);
        g.fillRoundedRectangle (area.expanded (sideRoom(), verticalRoom()).toFloat(), 6.0f);
    }

    paintDot (g, index, area.removeFromLeft (dotSize()).withSizeKeepingCentre (dotSize(), dotSize()), isHighlighted);
    paintTexts (g, index, area.withTrimmedLeft (textGap), isHighlighted);
}

/** Eight short arcs around the middle of a dot. */
static juce::Path makeDashedRing (juce::Rectangle<float> ring)
{
    constexpr int arcs = 8;
    constexpr auto distance = juce::MathConstants<float>::twoPi / arcs;
    juce::Path path;
    for (int arc = 0; arc < arcs; ++arc)
    {
        const auto start = distance * static_cast<float> (arc);
        path.addArc (ring.getX(), ring.getY(), ring.getWidth(), ring.getHeight(), start, start + distance * 0.5f, true);
    }
    return path;
}

void QvxStepDots::paintDot (juce::Graphics& g, int index, juce::Rectangle<int> dot, bool isHighlighted) const
{
    const auto state = steps[static_cast<size_t> (index)].state;
    const auto isReached = state == StepState::done || state == StepState::current;
    const auto ring = dot.toFloat().reduced (0.5f);
    g.setColour (isReached ? Palette::accent : Palette::well);
    g.fillEllipse (dot.toFloat());

    g.setColour (index == hoveredStep          ? Palette::accentHover
                 : state == StepState::current ? Palette::accent
                 : state == StepState::done    ? Palette::accentOutline
                                               : Palette::strongLine);
    if (state == StepState::placeholder)
    {
        g.strokePath (makeDashedRing (ring), juce::PathStrokeType (1.0f));
        return;
    }
    g.drawEllipse (ring, 1.0f);

    if (numbered)
    {
        g.setColour (isReached ? Palette::background : isHighlighted ? Palette::text : Palette::secondaryText);
        g.setFont (boldFont (10.0f));
        g.drawText (juce::String (index + 1), dot, juce::Justification::centred, false);
    }
}

void QvxStepDots::paintTexts (juce::Graphics& g, int index, juce::Rectangle<int> area, bool isHighlighted) const
{
    const auto& step = steps[static_cast<size_t> (index)];
    const auto font = titleFont (step.state == StepState::current);
    if (step.caption.isNotEmpty())
    {
        const auto titleHeight = juce::roundToInt (std::ceil (font.getHeight()));
        area = area.withSizeKeepingCentre (area.getWidth(), titleHeight + 1 + captionHeight);
        g.setColour (isHighlighted ? Palette::softText : Palette::quietText);
        drawElidedText (g, captionFont(), step.caption, area.removeFromBottom (captionHeight));
        area.removeFromBottom (1);
    }

    g.setColour (step.state == StepState::current                 ? Palette::accentHover
                 : isHighlighted || step.state == StepState::done ? Palette::text
                 : step.state == StepState::placeholder           ? Palette::quietText
                                                                  : Palette::secondaryText);
    drawElidedText (g, font, step.title, area);
}

void QvxStepDots::paintLink (juce::Graphics& g) const
{
    const auto start = linkLine.toFloat().getPosition().translated (0.0f, 0.5f);
    const float dashes[] = { 3.0f, 3.0f };
    g.setColour (Palette::line);
    g.drawDashedLine ({ start, start.translated (linkLineWidth, 0.0f) }, dashes, static_cast<int> (std::size (dashes)));

    auto area = linkArea;
    const auto ring = area.removeFromLeft (dotSize()).withSizeKeepingCentre (dotSize(), dotSize()).toFloat();
    g.setColour (overLink ? Palette::accentHover : Palette::secondaryText);
    g.drawEllipse (ring.reduced (0.5f), 1.0f);

    const auto reach = 0.17f * ring.getHeight();
    const juce::PathStrokeType stroke (1.3f, juce::PathStrokeType::curved, juce::PathStrokeType::rounded);
    g.strokePath (makeTrianglePath (1.2f * reach, 2.0f * reach),
                  stroke,
                  juce::AffineTransform::translation (ring.getCentre()));

    g.setFont (titleFont (false));
    g.drawText (linkText, area.withTrimmedLeft (textGap), juce::Justification::centredLeft, false);
}
