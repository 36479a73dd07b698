#include "Kit/FadingPanel.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Palette.h"
#include "Kit/TabOnlyTraverser.h"

static constexpr int frameMs = 16;

FadingPanel::FadingPanel (Look panelLook)
    : look (panelLook)
{
    opacity.durationMs = look == Look::page ? 220 : 180;
    setWantsKeyboardFocus (true);
    setFocusContainerType (FocusContainerType::keyboardFocusContainer);
    setAlpha (0.0f);
}

//==============================================================================
void FadingPanel::setOpen (bool shouldBeOpen, bool animate)
{
    shown = shouldBeOpen;
    if (shown)
        setVisible (true);
    else if (hasKeyboardFocus (true) && getParentComponent() != nullptr)
        getParentComponent()->grabKeyboardFocus(); // What is typed during the fade is meant for what lies behind.

    opacity.animateTo (shown ? 1.0f : 0.0f, animate);
    showOpacity();
}

void FadingPanel::open (bool animate)
{
    if (shown)
        return;

    setOpen (true, animate);
    toFront (true);
}

void FadingPanel::closeAndNotify()
{
    setOpen (false, true);
    callSafely (onClose);
}

bool FadingPanel::keyPressed (const juce::KeyPress& key)
{
    if (key.isKeyCode (juce::KeyPress::tabKey) && hasKeyboardFocus (false))
    {
        focusControlAtEnd (! key.getModifiers().isShiftDown());
        return true;
    }
    if (key != juce::KeyPress (juce::KeyPress::escapeKey))
        return false;

    closeAndNotify();
    return true;
}

/** From the panel itself the Tab key would lead to what lies beside it, behind its box: so it starts at the other end of the
    circle that it runs through. */
void FadingPanel::focusControlAtEnd (bool first)
{
    const auto controls = createKeyboardFocusTraverser()->getAllComponents (this);
    if (! controls.empty())
        (first ? controls.back() : controls.front())->moveKeyboardFocusToSibling (first);
}

std::unique_ptr<juce::ComponentTraverser> FadingPanel::createKeyboardFocusTraverser()
{
    return std::make_unique<TabOnlyTraverser>();
}

void FadingPanel::mouseUp (const juce::MouseEvent& event)
{
    const auto box = panelBounds();
    if (shown && ! box.contains (event.getPosition()) && ! box.contains (event.getMouseDownPosition()))
        closeAndNotify();
}

//==============================================================================
void FadingPanel::fade()
{
    if (look == Look::page)
    {
        opacity.advance();
    }
    else
    {
        const auto step = static_cast<float> (frameMs) / static_cast<float> (opacity.durationMs);
        opacity.current += juce::jlimit (-step, step, opacity.target - opacity.current);
        opacity.running = ! juce::exactlyEqual (opacity.current, opacity.target);
    }

    showOpacity();
}

void FadingPanel::showOpacity()
{
    setAlpha (opacity.current);
    if (opacity.running)
    {
        if (! timer.isTimerRunning())
            timer.startTimer (frameMs);
        return;
    }

    timer.stopTimer();
    setVisible (shown);
    if (! shown)
        fadedOut();
}

//==============================================================================
float FadingPanel::cornerSize() const { return look == Look::page ? 11.0f : 10.0f; }

void FadingPanel::paintPanel (juce::Graphics& g, juce::Colour outline) const
{
    const auto isPage = look == Look::page;
    g.fillAll (isPage ? Palette::scrim : juce::Colours::black.withAlpha (0.55f));
    drawBox (g, panelBounds(), isPage ? Palette::background : Palette::raised, outline, cornerSize());
}
