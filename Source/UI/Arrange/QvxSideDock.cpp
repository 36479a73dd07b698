#include "Arrange/QvxSideDock.h"

#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int titleHeight = 18; ///< also the size of the chevron beside the title
static constexpr int subtitleHeight = 25;

QvxSideDock::QvxSideDock()
{
    setOpaque (true);
    scroller.onVisibleAreaChanged = [this] { fitControls(); };
    scroller.setViewedComponent (&controls, false);
    scroller.setScrollBarsShown (true, false);
    chevron.onClick = [this] { userSetsCollapsed (! collapsed); };

    addAndMakeVisible (scroller);
    addAndMakeVisible (chevron);
    refreshTexts();
}

void QvxSideDock::setCollapsed (bool shouldBeCollapsed)
{
    if (collapsed == shouldBeCollapsed)
        return;

    collapsed = shouldBeCollapsed;
    chevron.setCollapsed (collapsed);
    scroller.setVisible (! collapsed);
    updateChevronTooltip();
    resized();
    repaint();
}

void QvxSideDock::userSetsCollapsed (bool shouldBeCollapsed)
{
    setCollapsed (shouldBeCollapsed);
    callSafely (onCollapsedChanged, collapsed);
}

void QvxSideDock::mouseDown (const juce::MouseEvent& event)
{
    if (collapsed && event.mods.isLeftButtonDown())
        userSetsCollapsed (false);
}

bool QvxSideDock::scrollControls (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel)
{
    return scroller.useMouseWheelMoveIfNeeded (event.getEventRelativeTo (&scroller), wheel);
}

void QvxSideDock::refreshTexts()
{
    setTooltip (TRANS ("Choices used only for this rebuild, not settings for the program"));
    updateChevronTooltip();
    controls.refreshTexts();
    resized();
    repaint();
}

void QvxSideDock::updateChevronTooltip()
{
    chevron.setTooltip (collapsed ? TRANS ("Expand the side panel") : TRANS ("Collapse the side panel"));
}

//==============================================================================
/** The column between the margins, without the line at the left edge. */
juce::Rectangle<int> QvxSideDock::contentArea() const
{
    auto area = getLocalBounds();
    area.removeFromLeft (collapsed ? 1 : 14);
    area.removeFromRight (collapsed ? 0 : 13);
    area.removeFromTop (9);
    return area;
}

void QvxSideDock::resized()
{
    auto area = contentArea();
    auto title = area.removeFromTop (titleHeight);
    if (collapsed)
    {
        chevron.setBounds (title.withSizeKeepingCentre (titleHeight, titleHeight));
        return;
    }

    chevron.setBounds (title.removeFromRight (titleHeight));
    area.removeFromTop (subtitleHeight);
    area.removeFromBottom (13);
    scroller.setBounds (area);
    fitControls();
}

/** The controls take the width beside the scroll bar, which comes and goes with their height. */
void QvxSideDock::fitControls()
{
    const auto width = scroller.getMaximumVisibleWidth();
    if (width != controls.getWidth())
        controls.setSize (width, controls.layoutForWidth (width));
}

void QvxSideDock::paint (juce::Graphics& g)
{
    g.fillAll (Palette::surface);
    g.setColour (Palette::line);
    g.fillRect (getLocalBounds().removeFromLeft (1));

    auto area = contentArea();
    auto title = area.removeFromTop (titleHeight);
    g.setColour (Palette::text);

    if (collapsed)
    {
        // The caption reads from bottom to top.
        const juce::Graphics::ScopedSaveState state (g);
        g.addTransform (juce::AffineTransform::rotation (-juce::MathConstants<float>::halfPi)
                            .translated (static_cast<float> (getWidth() - titleHeight) * 0.5f,
                                         static_cast<float> (getHeight() - 46)));
        g.setFont (plainFont (11.0f));
        g.drawFittedText (TRANS (juce::CharPointer_UTF8 ("Build versions · genre, template")),
                          { juce::jmax (1, getHeight() - 80), titleHeight },
                          juce::Justification::centred,
                          1);
        return;
    }

    g.setFont (boldFont (12.0f));
    g.drawFittedText (TRANS ("BUILD VERSIONS"), title.withTrimmedRight (24), juce::Justification::centredLeft, 1);
    g.setColour (Palette::secondaryText);
    g.setFont (plainFont (10.0f));
    g.drawFittedText (TRANS ("Changes here rebuild the cards above."), area, juce::Justification::topLeft, 1);
}
