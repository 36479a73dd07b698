#include "Kit/QuorvexLookAndFeel.h"
#include "Kit/QvxMiniToggle.h"
#include "Kit/QvxSegmented.h"
#include "Kit/QvxSlider.h"
#include "Kit/QvxSplitter.h"
#include "Kit/QvxStepper.h"
#include "Kit/QvxSwitch.h"
#include "Support/MessageLoop.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

using Sizes = std::vector<int>;

TEST (QvxSegmented, SegmentsShareTheWholeWidth)
{
    QvxSegmented segments ({ "Energy", "Texture", "Roles" });
    segments.setSize (100, 28);
    const juce::Rectangle<int> expected[] = { { 3, 3, 29, 22 }, { 35, 3, 29, 22 }, { 67, 3, 30, 22 } };
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ (segments.getChildComponent (i)->getBounds(), expected[i]);
}

TEST (QvxSegmented, AClickSelectsAnEnabledSegment)
{
    QvxSegmented segments ({ "Energy", "Texture", "Roles" });
    segments.setSize (300, 28);
    Sizes reported;
    segments.onChange = [&] (int index) { reported.push_back (index); };

    TestMouse mouse (segments);
    segments.setSegmentEnabled (1, false);
    for (auto index : { 0, 1, 2, 2 })
        mouse.click (*segments.getChildComponent (index));
    segments.setSelectedIndex (-7, true);
    segments.setSelectedIndex (1, false);
    EXPECT_EQ (reported, Sizes ({ 2, -1 }));

    EXPECT_FALSE (segments.setLabels ({ "Energie" }));
    EXPECT_TRUE (segments.setLabels ({ "Energie", "Textur", "Rollen" }));
    EXPECT_EQ (segments.getLabel (segments.getSelectedIndex()), "Textur");
    EXPECT_EQ (segments.getLabel (3), "");
}

TEST (QvxSwitch, AClickEndsTheMixedStateAndSlidesTheKnob)
{
    QvxSwitch toggle ("All transition effects");
    TestMouse mouse (toggle);
    const auto knobIsAt = [&toggle] (int x)
    { return toggle.createComponentSnapshot (toggle.getLocalBounds()).getPixelAt (x, 10).getBrightness() > 0.3f; };

    toggle.setMixed (true);
    EXPECT_TRUE (knobIsAt (14));
    mouse.click (toggle);
    EXPECT_FALSE (toggle.isMixed());
    EXPECT_TRUE (toggle.getToggleState());
    EXPECT_FALSE (knobIsAt (32)); // still on its way
    EXPECT_TRUE (waitUntil ([&] { return knobIsAt (32); }));

    toggle.setOn (false, false);
    EXPECT_TRUE (knobIsAt (6));
    toggle.setToggleState (true, juce::dontSendNotification);
    EXPECT_TRUE (knobIsAt (32));
}

TEST (QvxMiniToggle, TellsTheKeysOfAClick)
{
    QvxMiniToggle solo ("solo", QvxMiniToggle::Kind::label, "S");
    solo.setSize (20, 18);
    juce::StringArray reported;
    solo.onClickWithKeys = [&] (auto keys)
    { reported.add (juce::String (solo.getToggleState() ? "on" : "off") + (keys.isCtrlDown() ? " ctrl" : "")); };

    TestMouse mouse (solo);
    mouse.click (solo, juce::ModifierKeys::ctrlModifier);
    mouse.click (solo);
    EXPECT_EQ (reported, juce::StringArray ({ "on ctrl", "off" }));
}

TEST (QvxStepper, AButtonCanBeSwitchedOffAlone)
{
    QvxStepper stepper;
    stepper.setSize (150, 30);
    juce::String steps;
    stepper.onLess = [&] { steps << "<"; };
    stepper.onMore = [&] { steps << ">"; };

    TestMouse mouse (stepper);
    for (auto moreEnabled : { true, false })
    {
        stepper.setButtonsEnabled (true, moreEnabled);
        mouse.click (*stepper.getChildComponent (0));
        mouse.click (*stepper.getChildComponent (1));
    }
    EXPECT_EQ (steps, "<><");
}

TEST (QvxSlider, TheThumbStandsUnderTheMouse)
{
    QuorvexLookAndFeel look;
    QvxSlider slider (QvxSlider::Thumb::round);
    slider.setLookAndFeel (&look);
    slider.setSize (112, 24);
    slider.setRange (0.0, 1.0);

    TestMouse mouse (slider);
    for (auto x : { 6, 31, 106 })
    {
        mouse.moveTo (slider, { x, 12 });
        mouse.press();
        mouse.release();
        EXPECT_NEAR (slider.getValue(), (x - 6) / 100.0, 0.001);
    }
    slider.setLookAndFeel (nullptr);
}

TEST (QvxSplitter, ADragWidensItsColumnAndIsReportedOnceAtTheEnd)
{
    QvxSplitter splitter;
    splitter.setSize (9, 100);
    splitter.currentSize = 340;
    splitter.clampSize = [] (int size) { return juce::jmin (size, 360); };
    Sizes dragged, ended;
    splitter.onDrag = [&] (int size) { dragged.push_back (size); };
    splitter.onDragEnd = [&] (int size) { ended.push_back (size); };
    splitter.onDoubleClick = [] (auto&) { return 500; };

    TestMouse mouse (splitter);
    for (auto inverted : { false, true })
    {
        splitter.inverted = inverted;
        mouse.wait (1000);
        mouse.moveTo (splitter, { 4, 50 });
        mouse.press();
        mouse.moveTo (splitter, { 14, 50 });
        mouse.moveTo (splitter, { 34, 50 });
        mouse.release();
    }
    EXPECT_EQ (dragged, Sizes ({ 350, 360, 330, 310 }));
    EXPECT_EQ (ended, Sizes ({ 360, 310 }));

    ended.clear();
    mouse.doubleClick (splitter);
    EXPECT_EQ (ended, Sizes ({ 340, 360 })); // the first click, then the best width
}
