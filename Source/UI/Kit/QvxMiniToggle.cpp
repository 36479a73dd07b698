#include "Kit/QvxMiniToggle.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/ControlColours.h"
#include "Kit/Lettering.h"

QvxMiniToggle::QvxMiniToggle (const juce::String& toggleName, Kind toggleKind, const juce::String& label)
    : FocusableButton (toggleName),
      kind (toggleKind)
{
    setButtonText (label);
    setClickingTogglesState (true);
}

void QvxMiniToggle::clicked (const juce::ModifierKeys& keys) { callSafely (onClickWithKeys, keys); }

static ControlColours toggleColours (bool on, bool highlighted)
{
    if (on)
        return { Palette::accent, Palette::accentOutline, Palette::textOnAccent };
    if (highlighted)
        return { Palette::well, Palette::strongLine, Palette::text };
    return { Palette::well, Palette::line, Palette::secondaryText };
}

void QvxMiniToggle::paintButton (juce::Graphics& g, bool highlighted, bool)
{
    const auto colours = toggleColours (getToggleState(), highlighted).shownAs (isEnabled());
    drawBox (g, getLocalBounds(), colours.fill, colours.outline, 4.0f);

    g.setColour (colours.content);
    if (kind == Kind::label)
    {
        g.setFont (boldFont (9.0f));
        g.drawText (getButtonText(), getLocalBounds(), juce::Justification::centred, false);
        return;
    }

    const auto centre = getLocalBounds().toFloat().getCentre();
    juce::Path triangle;
    triangle.addTriangle (centre.translated (-2.5f, -4.0f),
                          centre.translated (-2.5f, 4.0f),
                          centre.translated (4.0f, 0.0f));
    g.fillPath (triangle);
}
