#pragma once

#include "Kit/FocusableButton.h"
#include "Kit/IconPaths.h"

/** A button that shows an icon alone. */
class QvxIconButton : public FocusableButton
{
public:
    enum class Shape
    {
        square,
        circle
    };

    enum class Style
    {
        plain, ///< dark, grey icon
        raised, ///< like a secondary text button
        accent, ///< orange: the main action, or something that is switched on
        bare, ///< the icon alone
        glowing ///< dark, turns orange under the mouse
    };

    QvxIconButton (const juce::String& buttonName, IconKind kind, Shape buttonShape, Style buttonStyle);

    void setIconKind (IconKind newKind);
    void setStyle (Style newStyle);

protected:
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;

private:
    IconKind iconKind;
    const Shape shape;
    Style style;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxIconButton)
};

/** The header bar's button for the settings. */
class QvxGearButton : public QvxIconButton
{
public:
    QvxGearButton();

private:
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxGearButton)
};
