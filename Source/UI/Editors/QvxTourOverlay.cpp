#include "Editors/QvxTourOverlay.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Paragraphs.h"

static constexpr int cardWidth = 300;
static constexpr int cardMargin = 16;
static constexpr int buttonHeight = 24;
static constexpr int titleGap = 8, textGap = 12; ///< below the title and below the text

static juce::Font titleFont() { return boldFont (15.0f); }
static juce::Font textFont() { return plainFont (12.0f); }

//==============================================================================
QvxTourOverlay::QvxTourOverlay()
{
    setVisible (false);
    setWantsKeyboardFocus (true);

    backButton.onClick = [this] { back(); };
    nextButton.onClick = [this] { next(); };
    skipButton.onClick = [this] { skip(); };
    skipButton.setArrow (IconKind::cross);
    for (auto* button : { &backButton, &nextButton, &skipButton })
    {
        button->setCompact (true);
        button->setWantsKeyboardFocus (false); // Return goes on, whatever was clicked last.
        addAndMakeVisible (button);
    }

    refreshTexts();
}

void QvxTourOverlay::refreshTexts()
{
    const auto isLast = stepIndex + 1 == static_cast<int> (steps.size());
    backButton.setButtonText (TRANS ("Back"));
    nextButton.setButtonText (isLast ? TRANS ("Done") : TRANS ("Next"));
    skipButton.setButtonText (TRANS ("Skip tour"));
    resized();
    repaint();
}

//==============================================================================
void QvxTourOverlay::start (std::vector<TourStep> newSteps)
{
    steps = std::move (newSteps);
    stepIndex = 0;
    running = true;
    setVisible (true);
    toFront (true);
    goToStep (0);
}

void QvxTourOverlay::goToStep (int index)
{
    if (! juce::isPositiveAndBelow (index, static_cast<int> (steps.size())))
        return;

    stepIndex = index;
    callSafely (steps[static_cast<size_t> (index)].onEnter);
    backButton.setEnabled (index > 0);
    refreshTexts();
}

void QvxTourOverlay::next()
{
    if (stepIndex + 1 < static_cast<int> (steps.size()))
        goToStep (stepIndex + 1);
    else
        finish (true);
}

void QvxTourOverlay::back() { goToStep (stepIndex - 1); }
void QvxTourOverlay::skip() { finish (false); }

void QvxTourOverlay::finish (bool completed)
{
    if (! std::exchange (running, false))
        return;

    setVisible (false);
    callSafely (onFinished, completed);
}

bool QvxTourOverlay::keyPressed (const juce::KeyPress& key)
{
    if (! running)
        return false;

    if (key == juce::KeyPress (juce::KeyPress::escapeKey))
        skip();
    else if (key == juce::KeyPress (juce::KeyPress::rightKey) || key == juce::KeyPress (juce::KeyPress::returnKey))
        next();
    else if (key == juce::KeyPress (juce::KeyPress::leftKey))
        back();
    else
        return ! key.getModifiers().isCtrlDown(); // No other key reaches the screens below.
    return true;
}

//==============================================================================
juce::Rectangle<int> placeTourCard (juce::Rectangle<int> bounds, juce::Rectangle<int> target, int width, int height)
{
    constexpr int gap = 14;
    const auto room = bounds.reduced (cardMargin);
    const auto besideTarget = [&] (int x, int y)
    {
        return juce::Rectangle<int> (juce::jlimit (room.getX(), juce::jmax (room.getX(), room.getRight() - width), x),
                                     juce::jlimit (room.getY(), juce::jmax (room.getY(), room.getBottom() - height), y),
                                     width,
                                     height);
    };

    if (! target.isEmpty())
    {
        if (target.getBottom() + gap + height <= room.getBottom())
            return besideTarget (target.getX(), target.getBottom() + gap);
        if (target.getY() - gap - height >= room.getY())
            return besideTarget (target.getX(), target.getY() - gap - height);
        if (target.getX() - gap - width >= room.getX())
            return besideTarget (target.getX() - gap - width, target.getCentreY() - height / 2);
        if (target.getRight() + gap + width <= room.getRight())
            return besideTarget (target.getRight() + gap, target.getCentreY() - height / 2);
    }

    return bounds.withSizeKeepingCentre (juce::jmin (width, room.getWidth()), juce::jmin (height, room.getHeight()));
}

const TourStep* QvxTourOverlay::currentStep() const
{
    return running && ! steps.empty() ? &steps[static_cast<size_t> (stepIndex)] : nullptr;
}

void QvxTourOverlay::layoutCard()
{
    spotlight = {};
    card = {};
    const auto* step = currentStep();
    if (step == nullptr)
        return;

    const auto target = step->target != nullptr ? step->target() : juce::Rectangle<int>();
    if (! target.isEmpty())
        spotlight = target.expanded (6).getIntersection (getLocalBounds());

    const auto textHeight = measureParagraphs (textFont(), step->text, cardWidth - 2 * cardMargin);
    card = placeTourCard (getLocalBounds(),
                          spotlight,
                          cardWidth,
                          2 * cardMargin + titleBlockHeight() + titleGap + textHeight + textGap + buttonHeight);
}

/** A short title is as high as the button beside it. */
int QvxTourOverlay::titleBlockHeight() const
{
    const auto width = cardWidth - 2 * cardMargin - skipButton.getIdealWidth() - titleGap;
    return juce::jmax (buttonHeight,
                       measureParagraphs (titleFont(), steps[static_cast<size_t> (stepIndex)].title, width));
}

QvxTourOverlay::CardAreas QvxTourOverlay::cardAreas() const
{
    auto area = card.reduced (cardMargin);
    CardAreas areas;
    areas.title = area.removeFromTop (titleBlockHeight()).withTrimmedRight (skipButton.getIdealWidth() + titleGap);
    area.removeFromTop (titleGap);
    areas.buttons = area.removeFromBottom (buttonHeight);
    areas.text = area.withTrimmedBottom (textGap);
    return areas;
}

void QvxTourOverlay::resized()
{
    layoutCard();
    if (card.isEmpty())
        return;

    auto row = cardAreas().buttons;
    nextButton.setBounds (row.removeFromRight (90));
    row.removeFromRight (8);
    backButton.setBounds (row.removeFromRight (70));

    const auto skipWidth = skipButton.getIdealWidth();
    skipButton.setBounds (card.getRight() - cardMargin - skipWidth, card.getY() + cardMargin, skipWidth, buttonHeight);
}

//==============================================================================
void QvxTourOverlay::paint (juce::Graphics& g)
{
    constexpr float corner = 8.0f;
    if (card.isEmpty())
        return;

    juce::Path dimmed;
    dimmed.setUsingNonZeroWinding (false);
    dimmed.addRectangle (getLocalBounds());
    if (! spotlight.isEmpty())
        dimmed.addRoundedRectangle (spotlight.toFloat(), corner);
    g.setColour (Palette::scrim);
    g.fillPath (dimmed);
    if (! spotlight.isEmpty())
        outlineBox (g, spotlight, Palette::accent, corner, 2.0f);

    paintCard (g);
}

void QvxTourOverlay::paintCard (juce::Graphics& g) const
{
    drawBox (g, card, Palette::raised, Palette::strongLine, 9.0f);

    const auto& step = steps[static_cast<size_t> (stepIndex)];
    const auto areas = cardAreas();
    const auto titleHeight = measureParagraphs (titleFont(), step.title, areas.title.getWidth());
    g.setColour (Palette::text);
    drawParagraphs (g,
                    titleFont(),
                    step.title,
                    areas.title.withTrimmedTop (juce::jmax (0, areas.title.getHeight() - titleHeight) / 2));
    g.setColour (Palette::softText);
    drawParagraphs (g, textFont(), step.text, areas.text);

    g.setColour (Palette::quietText);
    drawElidedText (g,
                    plainFont (11.0f),
                    juce::String (stepIndex + 1) + " / " + juce::String (steps.size()),
                    areas.buttons.withRight (backButton.getX() - 8));
}
