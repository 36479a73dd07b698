#include "Editors/QvxMidiDragButton.h"

#include "Kit/BoxPainter.h"
#include "Kit/FileDragOut.h"
#include "Kit/IconPaths.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/SetAndRepaint.h"

static constexpr auto midiGripLabel = "MIDI";
static constexpr int labelLeft = 25;
static constexpr int labelRight = 9;

static juce::Font labelFont() { return boldFont (11.0f); }

QvxMidiDragButton::QvxMidiDragButton()
{
    setMouseCursor (juce::MouseCursor::DraggingHandCursor);
    setRepaintsOnMouseActivity (true);
    updateTooltip();
}

void QvxMidiDragButton::setFile (const juce::File& newFile)
{
    if (setAndRepaint (*this, file, newFile))
        updateTooltip();
}

void QvxMidiDragButton::updateTooltip()
{
    setTooltip (file.existsAsFile()
                    ? TRANS ("Drag the arrangement's structure into a DAW as MIDI. This contains no audio effects")
                    : TRANS ("This grip needs a built arrangement before it can be dragged"));
}

int QvxMidiDragButton::getIdealWidth() const { return labelLeft + textWidth (labelFont(), midiGripLabel) + labelRight; }

//==============================================================================
void QvxMidiDragButton::mouseDown (const juce::MouseEvent&) { dragStarted = false; }

void QvxMidiDragButton::mouseDrag (const juce::MouseEvent& event)
{
    constexpr int threshold = 4;
    if (dragStarted || ! event.mods.isLeftButtonDown() || ! getLocalBounds().contains (event.getPosition())
        || event.getDistanceFromDragStart() <= threshold || ! file.existsAsFile())
        return;

    dragStarted = true;
    juce::Logger::writeToLog ("User | external MIDI drag starting");
    dragFileOut (file, *this, nullptr);
}

//==============================================================================
void QvxMidiDragButton::paint (juce::Graphics& g)
{
    const auto isReady = file.existsAsFile();
    const auto isLit = isReady && isMouseOver();
    const auto strength = isReady ? 1.0f : 0.4f;
    const auto fill = isLit ? Palette::accentSurface.interpolatedWith (Palette::accent, 0.1f) : Palette::accentSurface;
    const auto outline = isLit ? Palette::accent : Palette::accentOutline;
    const auto ink = (isLit ? Palette::accent : Palette::accentHover).withMultipliedAlpha (strength);

    drawBox (g, getLocalBounds(), fill.withMultipliedAlpha (strength), outline.withMultipliedAlpha (strength), 4.0f);
    drawIcon (g, IconKind::dragOut, 12.0f, { 13.0f, static_cast<float> (getHeight()) * 0.5f }, ink);

    g.setColour (ink);
    g.setFont (labelFont());
    g.drawText (midiGripLabel,
                getLocalBounds().withTrimmedLeft (labelLeft).withTrimmedRight (labelRight),
                juce::Justification::centredLeft,
                false);
}
