#include "Arrange/QvxSectionRuler.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/ControlColours.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/SetAndRepaint.h"

static constexpr int sectionBandHeight = SectionTimeline::sectionBandHeight;
static constexpr int markReach = 4; ///< above and below a finding mark, which alone would be hard to hit

static constexpr float tightestLetters = 0.7f; ///< how far the letters of a section's name move together

static juce::Font sectionFont() { return boldFont (10.0f); }
static juce::Rectangle<int> labelAreaOf (juce::Rectangle<int> block) { return block.reduced (3, 0); }

/** How wide the letters of a section's name can be in an area; 1 is as wide as they are. */
static float sectionLabelScale (const juce::String& label, juce::Rectangle<int> area)
{
    const auto width = textWidth (sectionFont(), toUpperCaseLatin1 (label));
    return static_cast<float> (area.getWidth()) / static_cast<float> (juce::jmax (1, width));
}

QvxSectionRuler::QvxSectionRuler()
{
    setOpaque (true);
    addAndMakeVisible (head);
    head.onSortChosen = passOnTo (onSortChosen);
    head.onResetSections = passOnTo (onResetSections);
    head.onSaveAsTemplate = passOnTo (onSaveAsTemplate);
    refreshTexts();
}

void QvxSectionRuler::refreshTexts()
{
    setTooltip (juce::translate ("Click to seek; drag sideways to scroll or vertically to zoom"));
    head.refreshTexts();
    repaint();
}

//==============================================================================
void QvxSectionRuler::setHeadWidth (int newWidth)
{
    if (setAndRepaint (*this, headWidth, newWidth))
        resized();
}

void QvxSectionRuler::setVisibleRange (const QvxVisibleRange& newRange)
{
    if (timeline.visibleRange.isSameAs (newRange))
        return;

    cancelBoundaryDrag();
    timeline.visibleRange = newRange;
    layoutTimeline();
}

void QvxSectionRuler::setSections (std::vector<RulerSection> newSections)
{
    cancelBoundaryDrag();
    hoverOver (-1);
    hideLockHint();

    timeline.sections = std::move (newSections);
    std::set<int> starts;
    for (auto& section : timeline.sections)
        starts.insert (section.startBar);
    boundaryBars.assign (starts.begin(), starts.end());
    layoutTimeline();
}

void QvxSectionRuler::setPlayheadBar (double newBar)
{
    if (juce::approximatelyEqual (playheadBar, newBar))
        return;

    playheadBar = newBar;
    const auto before = std::exchange (currentSection, timeline.sectionAt (newBar));
    if (currentSection == before)
        return;

    for (auto changed : { before, currentSection })
        if (changed >= 0)
            repaint (timeline.blockOf (timeline.sections[static_cast<size_t> (changed)]));
}

void QvxSectionRuler::setFindingDots (std::vector<RulerFindingDot> newDots, int newSelectedId)
{
    findingDots = std::move (newDots);
    selectedFindingId = newSelectedId;
    layoutTimeline();
}

void QvxSectionRuler::setHighlightRange (juce::Range<int> newBars) { setAndRepaint (*this, highlight, newBars); }

//==============================================================================
void QvxSectionRuler::resized()
{
    constexpr int splitterReach = 3; // the splitter beside the head column covers its last pixels
    head.setBounds (getLocalBounds().withWidth (juce::jmax (0, headWidth - splitterReach)));
    layoutTimeline();
}

void QvxSectionRuler::layoutTimeline()
{
    timeline.area = getLocalBounds().withTrimmedLeft (headWidth).withTrimmedBottom (1);
    tickBars = timeline.visibleRange.gridBars (timeline.area.getWidth(), boundaryBars);

    dotMarks = makeFindingMarks (timeline, findingDots, selectedFindingId);
    currentSection = timeline.sectionAt (playheadBar);
    repaint();
}

const RulerDotMark* QvxSectionRuler::markAt (juce::Point<int> point, int reach) const
{
    const auto mark =
        std::ranges::find_if (dotMarks,
                              [&] (auto& candidate) { return candidate.bounds.expanded (0, reach).contains (point); });
    return mark != dotMarks.end() ? &*mark : nullptr;
}

//==============================================================================
int QvxSectionRuler::editableBoundaryAt (juce::Point<int> point) const
{
    return boundaryEditable ? timeline.boundaryAt (point) : -1;
}

void QvxSectionRuler::setBoundaryEditable (bool shouldBeEditable)
{
    if (boundaryEditable == shouldBeEditable)
        return;

    boundaryEditable = shouldBeEditable;
    hideLockHint();
    cancelBoundaryDrag();
    hoverOver (-1);
}

void QvxSectionRuler::setBoundaryLockReason (const juce::String& newReason)
{
    if (! setAndRepaint (*this, lockReason, newReason) || lockReason.isNotEmpty())
        return;

    hideLockHint();
    if (pressMode == PressMode::lockedBoundary)
        cancelBoundaryDrag();
}

void QvxSectionRuler::setMovedBoundaries (std::vector<int> newBars)
{
    std::ranges::sort (newBars);
    setAndRepaint (*this, movedBoundaries, std::move (newBars));
}

//==============================================================================
juce::String QvxSectionRuler::getTooltip()
{
    if (editableBoundaryAt (hoveredPoint) > 0)
        return juce::translate (
            "Drag to move this boundary. The section next to it gives up the bars. No music is added: "
            "your tracks stay where they are, only the rules move with the sections.");
    if (lockReason.isNotEmpty() && ! boundaryEditable && timeline.boundaryAt (hoveredPoint) > 0)
        return lockReason;
    if (const auto* mark = markAt (hoveredPoint, 0))
        return mark->text;
    if (const auto label = cutLabelAt (hoveredPoint); label.isNotEmpty())
        return label;
    return SettableTooltipClient::getTooltip();
}

/** The name of the section at a point, if its block is too narrow to show all of it. */
juce::String QvxSectionRuler::cutLabelAt (juce::Point<int> point) const
{
    const auto section =
        std::ranges::find_if (timeline.sections,
                              [&] (auto& candidate) { return timeline.blockOf (candidate).contains (point); });
    const auto isCut =
        section != timeline.sections.end()
        && sectionLabelScale (section->label, labelAreaOf (timeline.blockOf (*section))) < tightestLetters;
    return isCut ? section->label : juce::String();
}

void QvxSectionRuler::mouseMove (const juce::MouseEvent& event)
{
    hoveredPoint = event.getPosition();
    hoverOver (editableBoundaryAt (hoveredPoint));
}

void QvxSectionRuler::mouseExit (const juce::MouseEvent&)
{
    hoveredPoint = { -1, -1 };
    hoverOver (-1);
}

void QvxSectionRuler::hoverOver (int boundary)
{
    if (boundary > 0)
        setMouseCursor (juce::MouseCursor::LeftRightResizeCursor);
    else
        setMouseCursor (onZoomScroll != nullptr ? zoomCursor : juce::MouseCursor());

    setAndRepaint (*this, hoveredBoundary, boundary);
}

//==============================================================================
void QvxSectionRuler::mouseDown (const juce::MouseEvent& event)
{
    const auto point = event.getPosition();
    rangeAtPress = timeline.visibleRange;
    moved = false;
    drag.reset();
    pressMode = point.x < headWidth ? PressMode::none : PressMode::timeline;
    if (! event.mods.isLeftButtonDown())
        return;

    if (const auto* mark = markAt (point, markReach))
    {
        pressMode = PressMode::findingMark;
        pressedMarkId = mark->id;
        return;
    }

    const auto boundary = timeline.boundaryAt (point);
    if (boundary > 0 && boundaryEditable)
    {
        pressMode = PressMode::boundary;
        drag.emplace (timeline.sections, boundary, planGeneration);
    }
    else if (boundary > 0 && lockReason.isNotEmpty())
    {
        pressMode = PressMode::lockedBoundary;
        lockedBoundaryBar = timeline.startOfSection (boundary);
    }
}

void QvxSectionRuler::mouseDrag (const juce::MouseEvent& event)
{
    constexpr int threshold = 3;
    const auto distance = event.getOffsetFromDragStart();
    const auto isBeginning = ! moved;
    if (isBeginning && juce::jmax (std::abs (distance.x), std::abs (distance.y)) < threshold)
        return;

    moved = true;
    if (pressMode == PressMode::lockedBoundary && isBeginning)
        showLockHint();

    if (pressMode == PressMode::boundary)
    {
        if (isBeginning)
            takeKeyboard();
        dragBoundary (event);
    }

    if (pressMode == PressMode::timeline)
    {
        const auto area = timeline.area;
        const auto wanted = rangeAtPress.dragged (event.getMouseDownX() - area.getX(), distance, area.getWidth());
        callSafely (onZoomScroll, wanted.barCount, wanted.firstBar);
    }
}

void QvxSectionRuler::mouseUp (const juce::MouseEvent& event)
{
    const auto mode = std::exchange (pressMode, PressMode::none);
    if (mode == PressMode::findingMark)
        releaseFindingMark (event.getPosition());
    else if (mode == PressMode::boundary && moved)
        finishBoundaryDrag();
    else if (mode != PressMode::none && ! moved)
        seekTo (event.getPosition());
}

void QvxSectionRuler::releaseFindingMark (juce::Point<int> point)
{
    const auto* mark = markAt (point, markReach);
    if (mark == nullptr || mark->id != pressedMarkId)
        return;

    const auto id = mark->id; // a listener may answer with other findings
    findingDotListeners.call ([id] (auto& listener) { listener.findingDotClicked (id); });
}

/** A click on a section plays it from its start, one below plays from that very place. */
void QvxSectionRuler::seekTo (juce::Point<int> point)
{
    if (! timeline.area.contains (point))
        return;

    const auto bar = timeline.barAt (point.x);
    const auto section = point.y < sectionBandHeight ? timeline.sectionAt (bar) : -1;
    callSafely (onSeek, section >= 0 ? timeline.startOfSection (section) : bar);
}

//==============================================================================
/** Lets Escape reach the ruler while a boundary is dragged. */
void QvxSectionRuler::takeKeyboard()
{
    focusBeforeDrag = getCurrentlyFocusedComponent();
    setWantsKeyboardFocus (true);
    grabKeyboardFocus();
}

void QvxSectionRuler::returnKeyboard()
{
    const auto previous = std::exchange (focusBeforeDrag, nullptr);
    if (hasKeyboardFocus (false))
    {
        if (previous != nullptr && previous != this)
            previous->grabKeyboardFocus();
        else
            giveAwayKeyboardFocus();
    }
    setWantsKeyboardFocus (false);
}

bool QvxSectionRuler::keyPressed (const juce::KeyPress& key)
{
    if (key != juce::KeyPress::escapeKey || pressMode != PressMode::boundary)
        return false;

    cancelBoundaryDrag();
    return true;
}

void QvxSectionRuler::dragBoundary (const juce::MouseEvent& event)
{
    if (! drag->moveTo (timeline.barAt (event.x), ! event.mods.isAltDown()))
        return;

    timeline.moveBoundary (drag->index, drag->currentStart);
    layoutTimeline();
}

void QvxSectionRuler::finishBoundaryDrag()
{
    const auto finished = *drag;
    endBoundaryDrag();
    if (finished.currentStart != finished.startAtPress)
        callSafely (onBoundaryMoved, finished.planGeneration, finished.index, finished.currentStart);
}

/** Drops what a press on a boundary has begun; letting go of the mouse then does nothing. */
void QvxSectionRuler::cancelBoundaryDrag()
{
    if (pressMode == PressMode::boundary)
        endBoundaryDrag();
    if (pressMode == PressMode::boundary || pressMode == PressMode::lockedBoundary)
        pressMode = PressMode::none;
}

/** The sections stand where they were until the owner gives new ones. */
void QvxSectionRuler::endBoundaryDrag()
{
    timeline.moveBoundary (drag->index, drag->startAtPress);
    drag.reset();
    returnKeyboard();
    hoverOver (-1);
    layoutTimeline();
}

void QvxSectionRuler::showLockHint()
{
    constexpr int shownMs = 4000;
    lockHintEnd.start (shownMs, [this] { hideLockHint(); });
    setAndRepaint (*this, lockHintBar, lockedBoundaryBar);
}

void QvxSectionRuler::hideLockHint()
{
    lockHintEnd.cancel();
    setAndRepaint (*this, lockHintBar, 0);
}

//==============================================================================
void QvxSectionRuler::paint (juce::Graphics& g)
{
    g.setColour (Palette::surface);
    g.fillRect (getLocalBounds().withWidth (headWidth));
    g.setColour (Palette::well);
    g.fillRect (timeline.area);

    {
        const juce::Graphics::ScopedSaveState state (g);
        g.reduceClipRegion (timeline.area);
        paintSections (g);
        for (auto& mark : dotMarks)
            drawFindingMark (g, mark);
        paintMovedMarks (g);
        paintTicks (g);
        paintBoundaryDrag (g);
        paintLockHint (g);
    }

    g.setColour (Palette::line);
    g.fillRect (headWidth - 1, 0, 1, getHeight());
    g.fillRect (0, getHeight() - 1, getWidth(), 1);
}

static ControlColours sectionColours (bool isHighlighted, bool isPlaying)
{
    if (isHighlighted)
        return { Palette::warningSurface, Palette::warning, Palette::warning };
    if (isPlaying)
        return { Palette::accentSurface, Palette::accent, Palette::accent };
    return { Palette::raised, Palette::line, Palette::secondaryText };
}

/** In a narrow section the letters move together before the end of the word is cut. */
static void drawSectionLabel (juce::Graphics& g, const juce::String& label, juce::Rectangle<int> area)
{
    const auto scale = juce::jlimit (tightestLetters, 1.0f, sectionLabelScale (label, area));
    g.setFont (sectionFont().withHorizontalScale (scale));
    g.drawText (toUpperCaseLatin1 (label), area, juce::Justification::centred, false);
}

void QvxSectionRuler::paintSections (juce::Graphics& g) const
{
    for (int index = 0; auto& section : timeline.sections)
    {
        const auto isPlaying = index++ == currentSection;
        const auto block = timeline.blockOf (section);
        if (block.isEmpty() || ! g.clipRegionIntersects (block))
            continue;

        const auto isHighlighted = ! highlight.getIntersectionWith ({ section.startBar, section.endBar }).isEmpty();
        const auto colours = sectionColours (isHighlighted, isPlaying);
        drawBox (g, block, colours.fill, colours.outline, 3.0f);
        g.setColour (colours.content);
        drawSectionLabel (g, section.label, labelAreaOf (block));
    }
}

/** Small triangles at the top, where a boundary isn't where the template has it. */
void QvxSectionRuler::paintMovedMarks (juce::Graphics& g) const
{
    constexpr float size = 4.0f;
    g.setColour (Palette::text);
    for (auto bar : movedBoundaries)
    {
        if (bar <= 1 || ! std::ranges::binary_search (boundaryBars, bar))
            continue;

        const auto x = static_cast<float> (timeline.xOfBar (bar));
        juce::Path triangle;
        triangle.addTriangle ({ x - size, 0.0f }, { x + size, 0.0f }, { x, size });
        g.fillPath (triangle);
    }
}

void QvxSectionRuler::paintTicks (juce::Graphics& g) const
{
    static const juce::Colour tickColour { 0xff2c3138 }, timeColour { 0xff5d636b };
    constexpr int labelWidth = 46, labelHeight = 12;

    for (auto bar : tickBars)
    {
        const auto x = timeline.xOfBar (bar);
        g.setColour (tickColour);
        g.fillRect (x, sectionBandHeight, 1, getHeight() - sectionBandHeight);

        juce::Rectangle<int> label { x + 4, sectionBandHeight, labelWidth, labelHeight };
        g.setFont (plainFont (9.0f));
        g.setColour (Palette::secondaryText);
        g.drawText (juce::String (bar), label, juce::Justification::centredLeft, false);

        if (timeline.visibleRange.secondsPerBar > 0.0)
        {
            g.setColour (timeColour);
            g.drawText (describeTime ((bar - 1) * timeline.visibleRange.secondsPerBar),
                        label.translated (0, labelHeight),
                        juce::Justification::centredLeft,
                        false);
        }
    }
}

//==============================================================================
void QvxSectionRuler::paintBoundaryDrag (juce::Graphics& g) const
{
    const auto boundary = isDraggingBoundary() ? drag->index : hoveredBoundary;
    if (boundary <= 0)
        return;

    const auto bar = timeline.startOfSection (boundary);
    g.setColour (Palette::accent);
    g.fillRect (timeline.xOfBar (bar) - 1, 2, 2, sectionBandHeight);

    if (isDraggingBoundary())
        paintBubble (g, bar, boldFont (9.0f), getDragLabel(), Palette::accent);
}

void QvxSectionRuler::paintLockHint (juce::Graphics& g) const
{
    if (lockHintBar > 0 && lockReason.isNotEmpty())
        paintBubble (g, lockHintBar, plainFont (9.0f), lockReason, Palette::strongLine);
}

/** A short text below a boundary, moved sideways as far as it takes to keep it in sight. */
void QvxSectionRuler::paintBubble (juce::Graphics& g,
                                   int bar,
                                   const juce::Font& font,
                                   const juce::String& text,
                                   juce::Colour outline) const
{
    constexpr int height = 18, margin = 7;
    const auto width = textWidth (font, text) + 2 * margin;
    const auto bubble = juce::Rectangle<int> (timeline.xOfBar (bar) - width / 2, sectionBandHeight + 2, width, height)
                            .constrainedWithin (timeline.area);

    drawBox (g, bubble, Palette::raised, outline, 3.0f);
    g.setColour (Palette::text);
    drawElidedText (g, font, text, bubble.reduced (margin, 0), juce::Justification::centred);
}

juce::String QvxSectionRuler::getDragLabel() const
{
    return isDraggingBoundary() ? drag->getDragLabel() : juce::String();
}
