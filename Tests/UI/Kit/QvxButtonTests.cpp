#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/QvxButton.h"
#include "Kit/QvxIconButton.h"
#include "Support/MessageLoop.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

TEST (IconPaths, EveryIconHasItsSize)
{
    constexpr float size = 24.0f;
    for (auto kind = static_cast<int> (IconKind::play); kind <= static_cast<int> (IconKind::grip); ++kind)
    {
        const auto bounds = makeIconPath (static_cast<IconKind> (kind), size).getBounds();
        const auto longerSide = juce::jmax (bounds.getWidth(), bounds.getHeight());
        EXPECT_LE (longerSide, size + 0.01f) << kind;
        EXPECT_GT (longerSide, size * 0.6f) << kind;
    }
    EXPECT_TRUE (makeIconPath (IconKind::none, size).isEmpty());
}

TEST (QvxButton, IsAsWideAsWhatItShows)
{
    using Style = QvxButton::Style;
    struct Case
    {
        Style style;
        bool compact;
        IconKind icon, arrow;
        float extra; ///< besides the label
    };
    const Case cases[] = {
        { Style::secondary, false, IconKind::none, IconKind::none, 28.0f },
        { Style::quiet, false, IconKind::none, IconKind::none, 24.0f },
        { Style::quiet, true, IconKind::none, IconKind::none, 18.0f },
        { Style::secondary, false, IconKind::none, IconKind::triangleDown, 28.0f + 0.62f * 13.0f + 6.0f },
        { Style::secondary, true, IconKind::tag, IconKind::cross, 18.0f + 1.31f * 11.0f + 7.0f + 0.56f * 11.0f + 6.0f },
    };
    for (auto& [style, compact, icon, arrow, extra] : cases)
    {
        QvxButton button ("Genre Editor", style);
        button.setCompact (compact);
        button.setIcon (icon);
        button.setArrow (arrow);
        const auto label = juce::GlyphArrangement::getStringWidth (plainFont (compact ? 11.0f : 13.0f), "Genre Editor");
        EXPECT_EQ (button.getIdealWidth(), static_cast<int> (std::ceil (label + extra)));
    }
}

TEST (QvxButton, ShrinksWhileItIsHeldAndSpringsBack)
{
    QvxButton button ("Apply", QvxButton::Style::primary);
    button.setSize (200, 40);
    button.setVisible (true);
    const auto reachesItsEdge = [&button]
    { return button.createComponentSnapshot (button.getLocalBounds()).getPixelAt (1, 20).getAlpha() == 255; };

    EXPECT_TRUE (reachesItsEdge());
    button.setState (juce::Button::buttonDown);
    EXPECT_FALSE (reachesItsEdge());
    button.setState (juce::Button::buttonOver);
    EXPECT_FALSE (reachesItsEdge());
    EXPECT_TRUE (waitUntil (reachesItsEdge));
}

TEST (QvxButton, WearsARingWhenTheTabKeyHasReachedIt)
{
    juce::Component desk;
    QvxButton first ("First", QvxButton::Style::secondary), second ("Second", QvxButton::Style::primary);
    desk.setSize (200, 80);
    for (auto* button : { &first, &second })
        desk.addAndMakeVisible (button);
    first.setBounds (0, 0, 200, 40);
    second.setBounds (0, 40, 200, 40);
    TestMouse mouse (desk);
    const auto hasRing = [] (QvxButton& button)
    { return button.createComponentSnapshot (button.getLocalBounds()).getPixelAt (2, 20) == Palette::well; };

    mouse.click (first);
    EXPECT_TRUE (first.hasKeyboardFocus (false));
    EXPECT_FALSE (hasRing (first));
    desk.getPeer()->handleKeyPress (juce::KeyPress (juce::KeyPress::tabKey));
    EXPECT_TRUE (hasRing (second));
    EXPECT_FALSE (hasRing (first));
}
