#include "Versions/QvxMoreVersionsTile.h"

#include "Basics/Placeholders.h"
#include "Kit/Callbacks.h"
#include "Kit/IconPaths.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/SetAndRepaint.h"

static constexpr int similarWidth = 157;
static constexpr int menuWidth = 22;
static constexpr int noteMs = 3500;

QvxMoreVersionsTile::QvxMoreVersionsTile()
{
    setHasCards (false);
    refreshTexts();
}

void QvxMoreVersionsTile::refreshTexts()
{
    setTitle (TRANS ("More versions"));
    updateTooltip();
    repaint();
}

//==============================================================================
void QvxMoreVersionsTile::setHasCards (bool shelfHasCards)
{
    hasCards = shelfHasCards;
    setEnabled (hasCards);
    updateTooltip();
    repaint();
}

void QvxMoreVersionsTile::setSimilarExhausted (bool isExhausted)
{
    if (setAndRepaint (*this, similarExhausted, isExhausted))
        updateTooltip();
}

void QvxMoreVersionsTile::setVersionLimit (int newLimit)
{
    versionLimit = newLimit;
    updateTooltip();
}

void QvxMoreVersionsTile::showNote (const juce::String& text)
{
    note = text;
    repaint();
    noteEnd.start (noteMs,
                   [this]
                   {
                       note.clear();
                       repaint();
                   });
}

void QvxMoreVersionsTile::updateTooltip()
{
    juce::StringArray lines;
    if (versionLimit > 0)
    {
        lines.add (fillPlaceholders (TRANS ("NUM versions is the most. Delete cards or start over to roll more"),
                                     { { "NUM", juce::String (versionLimit) } }));
    }
    else
    {
        lines.add (similarExhausted
                       ? TRANS ("Similar has nothing new left with these settings. Wild builds one more card with "
                                "another template, length and breakdown depth.")
                       : TRANS ("Similar: one more arrangement from the settings on the right. Wild: one more card "
                                "with another template, length and breakdown depth."));
        lines.add (TRANS ("The arrow opens Start over: new cards from the settings on the right"));
    }
    lines.add (TRANS ("Ctrl+Z brings back the previous cards"));
    setTooltip (lines.joinIntoString ("\n"));
}

//==============================================================================
juce::Rectangle<int> QvxMoreVersionsTile::areaOf (Half half) const
{
    auto area = getLocalBounds();
    area.removeFromRight (menuWidth);
    const auto similar = area.removeFromLeft (similarWidth);
    return half == Half::similar ? similar : area;
}

juce::Rectangle<int> QvxMoreVersionsTile::menuArea() const { return getLocalBounds().removeFromRight (menuWidth); }

juce::PopupMenu QvxMoreVersionsTile::makeMenu()
{
    const auto calling = [this] (std::function<void()> QvxMoreVersionsTile::*callback)
    {
        return [tile = SafePointer (this), callback]
        {
            if (tile != nullptr)
                callSafely (tile->*callback);
        };
    };

    juce::PopupMenu menu;
    menu.setLookAndFeel (&getLookAndFeel());
    menu.addItem (TRANS ("Try different lengths"),
                  ! variableLength,
                  variableLength,
                  calling (&QvxMoreVersionsTile::onTryDifferentLengths));
    menu.addItem (TRANS (juce::CharPointer_UTF8 ("Choose another template …")),
                  calling (&QvxMoreVersionsTile::onChooseAnotherTemplate));
    menu.addSeparator();
    menu.addItem (TRANS ("Start over"), hasCards, false, calling (&QvxMoreVersionsTile::onStartOver));
    return menu;
}

void QvxMoreVersionsTile::mouseDown (const juce::MouseEvent& event)
{
    if (! hasCards)
        return;

    if (event.mods.isPopupMenu() || menuArea().contains (event.getPosition()))
    {
        makeMenu().showMenuAsync (juce::PopupMenu::Options().withTargetComponent (this));
    }
    else if (areaOf (Half::wild).contains (event.getPosition()))
    {
        lastPressed = Half::wild;
        callSafely (onWild);
    }
    else if (! similarExhausted)
    {
        lastPressed = Half::similar;
        callSafely (onSimilar);
    }
}

//==============================================================================
// Icons to be stroked, in a box of 16 units.

static juce::Path makePlusIconPath() { return juce::Drawable::parseSVGPath ("M8 3V13M3 8H13"); }

static juce::Path makeShuffleIconPath()
{
    return juce::Drawable::parseSVGPath ("M1.5 4.5H4C7 4.5 8 11.5 11 11.5H14M1.5 11.5H4C5.3 11.5 6.2 10.2 7 8.7"
                                         "M9 7.3C9.8 5.8 10.7 4.5 12 4.5H14.5M12.5 2.5L14.5 4.5L12.5 6.5"
                                         "M12.5 9.5L14.5 11.5L12.5 13.5");
}

void QvxMoreVersionsTile::paint (juce::Graphics& g)
{
    const auto orange = Palette::accent.withMultipliedAlpha (hasCards ? 1.0f : Palette::disabledAlpha);
    const auto box = getLocalBounds().reduced (1);
    const auto menu = menuArea();

    g.setColour (Palette::well.withMultipliedAlpha (orange.getFloatAlpha()));
    g.fillRoundedRectangle (box.toFloat(), 6.0f);
    g.setColour (orange);
    g.drawRoundedRectangle (box.toFloat(), 6.0f, 1.2f);
    drawIcon (g, IconKind::triangleDown, 8.0f, menu.toFloat().getCentre(), orange);

    g.setColour (orange.withMultipliedAlpha (0.45f));
    for (auto x : { similarWidth, menu.getX() })
        g.drawVerticalLine (x, static_cast<float> (box.getY() + 1), static_cast<float> (box.getBottom() - 1));

    drawHalf (g, Half::similar, makePlusIconPath(), 1.8f, TRANS ("Similar"));
    drawHalf (g, Half::wild, makeShuffleIconPath(), 1.5f, TRANS ("Wild"));
}

juce::String QvxMoreVersionsTile::captionOf (Half half) const
{
    if (half == Half::wild)
        return TRANS ("template, length, depth");
    return similarExhausted ? TRANS ("no more similar ones") : TRANS ("same settings, new mix");
}

void QvxMoreVersionsTile::drawHalf (juce::Graphics& g,
                                    Half half,
                                    const juce::Path& icon,
                                    float iconThickness,
                                    const juce::String& title) const
{
    const auto greyed = half == Half::similar && similarExhausted;
    const auto alpha = (hasCards ? 1.0f : Palette::disabledAlpha) * (greyed ? Palette::disabledAlpha : 1.0f);
    const auto area = areaOf (half);

    g.setColour (Palette::accent.withMultipliedAlpha (alpha));
    g.strokePath (icon,
                  { iconThickness, juce::PathStrokeType::curved, juce::PathStrokeType::rounded },
                  juce::AffineTransform::translation (static_cast<float> (area.getX() + 9),
                                                      static_cast<float> (getHeight() - 16) * 0.5f));

    auto texts = area.withTrimmedLeft (32).withTrimmedRight (3);
    const auto middle = getHeight() / 2;
    g.setColour (Palette::text.withMultipliedAlpha (alpha));
    g.setFont (plainFont (11.0f));
    g.drawText (title, texts.withY (middle - 16).withHeight (15), juce::Justification::bottomLeft, false);

    const auto showsNote = half == lastPressed && note.isNotEmpty();
    g.setColour ((showsNote ? Palette::accent : Palette::secondaryText).withMultipliedAlpha (alpha));
    g.setFont (plainFont (10.0f));
    g.drawText (showsNote ? note : captionOf (half),
                texts.withY (middle + 1).withHeight (14),
                juce::Justification::topLeft,
                false);
}
