#include "Arrange/QvxArrangeView.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

// The places of the arrangement view's parts, and the two columns that the user can widen.

static constexpr int widestHeadWidth = 640;
static constexpr int narrowestDockWidth = 356;
static constexpr int collapsedDockWidth = 30;

/** The scroll bar of the rows stands between the timeline and the dock, so that all bands show a bar at the same place. */
static constexpr int gapBeforeDock = 10;

void QvxArrangeView::resized()
{
    fitColumns();
    layoutBands();

    emptyCard = getLocalBounds().withSizeKeepingCentre (460, 172);
    loadStemsButton.setBounds (
        emptyCard.withTrimmedTop (118).withHeight (32).withSizeKeepingCentre (loadStemsButton.getIdealWidth(), 32));
}

void QvxArrangeView::layoutBands()
{
    auto rest = getLocalBounds();
    transportBar.setBounds (rest.removeFromTop (48));
    versionBar.setBounds (rest.removeFromTop (68));

    sideDock.setVisible (songLoaded);
    dockSplitter.setVisible (songLoaded && ! dockCollapsed);
    if (songLoaded)
    {
        const auto dock = rest.removeFromRight (dockCollapsed ? collapsedDockWidth : dockWidth);
        sideDock.setBounds (dock);
        dockSplitter.setBounds (dock.withX (dock.getX() - 3).withWidth (9));
    }

    findingBar.setBounds (rest.removeFromBottom (findingBar.preferredHeight()));
    rest.removeFromRight (gapBeforeDock);

    const auto top = rest.getY();
    energyStrip.setBounds (rest.removeFromTop (energyStrip.isCollapsed() ? QvxEnergyStrip::collapsedHeight
                                                                         : QvxEnergyStrip::expandedHeight));
    ruler.setBounds (rest.removeFromTop (QvxSectionRuler::preferredHeight));

    deltaStrip.setVisible (songLoaded && isDeltaStripWanted());
    if (isDeltaStripWanted())
        deltaStrip.setBounds (rest.removeFromTop (30));

    scrollBar.setVisible (songLoaded && visibleRange.barCount < totalBars);
    if (scrollBar.isVisible())
        scrollBar.setBounds (rest.removeFromBottom (8));

    trackViewport.setBounds (rest.withWidth (rest.getWidth() + gapBeforeDock));
    headSplitter.setBounds (headWidth - 4, top, 9, rest.getBottom() - top);

    const auto rowsHeight = trackOrder.getNumRows() * QvxTrackArea::rowHeight;
    trackArea.setSize (rest.getWidth(), juce::jmax (rowsHeight, trackViewport.getHeight()));
}

//==============================================================================
void QvxArrangeView::wireSplitters()
{
    headSplitter.wheelTarget = &trackViewport;
    headSplitter.clampSize = [this] (int width) { return clampHeadWidth (width); };
    headSplitter.onDoubleClick = [this] (auto&) { return idealHeadWidth(); };
    headSplitter.onDrag = [this] (int width) { setTrackHeadWidth (width); };
    headSplitter.onDragEnd = [this] (int width)
    {
        setTrackHeadWidth (width);
        callSafely (onTrackHeadWidthChanged, headWidth);
    };

    dockSplitter.inverted = true;
    dockSplitter.onWheel = [this] (auto& event, auto& wheel) { sideDock.scrollControls (event, wheel); };
    dockSplitter.clampSize = [this] (int width) { return clampDockWidth (width); };
    dockSplitter.onDoubleClick = [] (auto&) { return narrowestDockWidth; };
    dockSplitter.onDrag = [this] (int width) { setSideDockWidth (width); };
    dockSplitter.onDragEnd = [this] (int width)
    {
        setSideDockWidth (width);
        callSafely (onSideDockWidthChanged, dockWidth);
    };

    headSplitter.currentSize = headWidth;
    dockSplitter.currentSize = dockWidth;
}

void QvxArrangeView::setTrackHeadWidth (int width)
{
    wantedHeadWidth = juce::jmax (QvxTrackRow::minimumHeadWidth(), juce::jmin (widestHeadWidth, width));
    resized();
}

void QvxArrangeView::setSideDockWidth (int width)
{
    wantedDockWidth = juce::jmax (narrowestDockWidth, width);
    resized();
}

int QvxArrangeView::widestHead() const
{
    return getWidth() > 0 ? juce::jmin (widestHeadWidth, getWidth() / 2) : widestHeadWidth;
}

int QvxArrangeView::clampHeadWidth (int width) const
{
    return juce::jmax (QvxTrackRow::minimumHeadWidth(), juce::jmin (widestHead(), width));
}

int QvxArrangeView::clampDockWidth (int width) const
{
    return juce::jlimit (narrowestDockWidth, juce::jmax (narrowestDockWidth, getWidth() / 2), width);
}

/** Room for the longest name beside its effect pills. */
int QvxArrangeView::idealHeadWidth() const
{
    auto width = QvxTrackRow::minimumHeadWidth();
    for (const auto& track : tracks)
        width = juce::jmax (width, QvxTrackRow::headWidthForName (track.name, effectPillLabels (track.badges)));
    return width;
}

void QvxArrangeView::fitColumns()
{
    dockWidth = clampDockWidth (wantedDockWidth);
    dockSplitter.currentSize = dockWidth;

    // In a narrow window the heads become narrower than a row would like: the timeline keeps its half.
    headWidth = juce::jmin (widestHead(), wantedHeadWidth);
    headSplitter.currentSize = headWidth;
    energyStrip.setHeadWidth (headWidth);
    ruler.setHeadWidth (headWidth);
    deltaStrip.setHeadWidth (headWidth);
    trackArea.setHeadWidth (headWidth);
}

//==============================================================================
void QvxArrangeView::setSideDockCollapsed (bool isCollapsed)
{
    if (std::exchange (dockCollapsed, isCollapsed) == isCollapsed)
        return;

    sideDock.setCollapsed (isCollapsed);
    resized();
}

void QvxArrangeView::setMeasurementStripCollapsed (bool isCollapsed)
{
    energyStrip.setCollapsed (isCollapsed);
    resized();
}

void QvxArrangeView::setFindingsStripCollapsed (bool isCollapsed)
{
    findingBar.setCollapsed (isCollapsed);
    resized();
}

void QvxArrangeView::expandSideDock()
{
    if (! dockCollapsed)
        return;

    setSideDockCollapsed (false);
    callSafely (onSideDockCollapsed, false);
}

//==============================================================================
void QvxArrangeView::paint (juce::Graphics& g)
{
    g.fillAll (Palette::well);
    if (songLoaded)
        return;

    drawBox (g, emptyCard, Palette::raised, Palette::line, 10.0f);

    auto text = emptyCard.reduced (26, 22);
    g.setColour (Palette::text);
    drawElidedText (g,
                    boldFont (17.0f),
                    TRANS ("No stems loaded yet"),
                    text.removeFromTop (24),
                    juce::Justification::centredTop);

    text.removeFromTop (10);
    g.setColour (Palette::softText);
    g.setFont (plainFont (13.0f));
    g.drawFittedText (TRANS ("Drop a folder of stems, or one mixed file, and Quorvex will measure the arrangement."),
                      text.removeFromTop (46),
                      juce::Justification::centredTop,
                      3,
                      1.0f);
}
