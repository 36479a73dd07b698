#include "Import/QvxStepDots.h"

#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/SetAndRepaint.h"

static constexpr int linkLineWidth = 34;
static constexpr int lineGap = 10; ///< at both ends of the link's line
static constexpr int frameMs = 33;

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
    phase = 0.5;
    updateTimer();
    repaintPulseTarget();
}

void QvxStepDots::setProgress (double newProgress)
{
    const auto limited = newProgress < 0.0 ? -1.0 : juce::jmin (newProgress, 1.0);
    if (juce::approximatelyEqual (progress, limited))
        return;

    progress = limited;
    repaintPulseTarget();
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
int QvxStepDots::pulseTarget() const
{
    const auto index = juce::jmax (1, currentStep());
    return currentStep() >= 0 && index < static_cast<int> (cells.size()) ? index : -1;
}

void QvxStepDots::repaintPulseTarget()
{
    if (const auto index = pulseTarget(); index >= 0)
        repaint (cells[static_cast<size_t> (index)].connector);
}

void QvxStepDots::updateTimer()
{
    if (animated && pulseTarget() >= 0)
        timer.startTimer (frameMs);
    else
        timer.stopTimer();
}

void QvxStepDots::moveLight()
{
    constexpr double passMs = 1300.0;
    phase = std::fmod (phase + frameMs / passMs, 1.0);
    repaintPulseTarget();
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
                         textWidth (plainFont (captionHeight), step.caption));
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
    hoverOver (-1, false);
    computeCells();
    layoutLink();
    updateTimer();
}

void QvxStepDots::computeCells()
{
    constexpr int lineMargin = 12;
    cells.clear();

    const auto count = getWidth() > 0 ? static_cast<int> (steps.size()) : 0;
    int stepsWidth = 0;
    for (auto& step : steps)
        stepsWidth += stepWidth (step);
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
        cell.area = getLocalBounds()
                        .reduced (0, verticalRoom())
                        .withX (x)
                        .withWidth (stepWidth (steps[static_cast<size_t> (index)]));
        x = cell.area.getRight();
        cells.push_back (cell);
    }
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
    setAndRepaint (*this, hoverIndex, step);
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
