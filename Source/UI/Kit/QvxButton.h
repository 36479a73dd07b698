#pragma once

#include "Kit/FocusableButton.h"
#include "Kit/IconPaths.h"
#include "Kit/QvxAnimatedValue.h"

/** A text button. Its body shrinks a little while it is held and springs back after the release. */
class QvxButton : public FocusableButton
{
public:
    enum class Style
    {
        primary, ///< the action that a screen is for
        secondary, ///< every other action
        quiet, ///< a light action: the label alone
        danger, ///< deletes something
        accent ///< opens another editor
    };

    QvxButton (const juce::String& buttonText, Style buttonStyle);

    /** The mark after the label: a triangle opens a menu, a cross dismisses something. */
    void setArrow (IconKind newArrow);

    /** The icon before the label: play, stop or tag. */
    void setIcon (IconKind newIcon);

    void setCompact (bool shouldBeCompact);

    /** Shows the button latched, whatever its style. */
    void setActive (bool shouldBeActive);

    /** The width that the label needs with its icon and mark. */
    int getIdealWidth() const;

private:
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;
    void buttonStateChanged() override;
    void springBack();

    void drawLabel (juce::Graphics& g, juce::Colour colour) const;
    juce::Font labelFont() const;
    float fontHeight() const;
    int sideMargin() const;
    float iconSize() const;
    float arrowSize() const;
    float groupWidth() const;

    const Style style;
    IconKind arrow = IconKind::none;
    IconKind icon = IconKind::none;
    bool compact = false;
    bool active = false;

    bool wasDown = false;
    QvxAnimatedValue pressAmount { .durationMs = 140 }; ///< how far the body is still shrunk after a release
    juce::TimedCallback timer { [this] { springBack(); } };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxButton)
};
