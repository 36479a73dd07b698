#include "Editors/GuidedTour.h"

#include <gtest/gtest.h>

TEST (QvxTourOverlay, PlacesTheCardWhereThereIsRoomBesideTheTarget)
{
    struct Case
    {
        juce::Rectangle<int> target, card;
    };
    const Case cases[] = {
        { {}, { 350, 300, 300, 200 } },
        { { 100, 50, 80, 30 }, { 100, 94, 300, 200 } }, // below
        { { 900, 50, 80, 30 }, { 684, 94, 300, 200 } }, // below, kept inside
        { { 100, 700, 80, 30 }, { 100, 486, 300, 200 } }, // above
        { { 700, 10, 300, 780 }, { 386, 300, 300, 200 } }, // left
        { { 0, 10, 300, 780 }, { 314, 300, 300, 200 } }, // right
        { { 0, 0, 1000, 800 }, { 350, 300, 300, 200 } },
    };
    for (auto& [target, card] : cases)
        EXPECT_EQ (placeTourCard ({ 1000, 800 }, target, 300, 200), card) << target.toString();

    EXPECT_EQ (placeTourCard ({ 200, 150 }, { 0, 0, 50, 50 }, 300, 200), juce::Rectangle<int> (16, 16, 168, 118));
}

TEST (GuidedTour, ShowsEachScreenAndGivesBackTheOneOfBefore)
{
    QvxTourOverlay overlay;
    overlay.setSize (1000, 800);
    juce::StringArray happened;
    TourStage stage;
    stage.showScreen = [&] (int screen) { happened.add ("screen " + juce::String (screen)); };
    stage.expandSideDock = [&] { happened.add ("side panel"); };
    const TourCallbacks callbacks { [&] (bool show) { happened.add (show ? "demo" : "no demo"); },
                                    [&] (bool completed) { happened.add (completed ? "completed" : "skipped"); } };
    const auto press = [&] (int key, int modifiers = 0)
    {
        const auto used = overlay.keyPressed (juce::KeyPress (key, modifiers, 0));
        return (used ? "" : "unused ") + std::exchange (happened, {}).joinIntoString (", ");
    };

    startGuidedTour (overlay, stage, 0, callbacks);
    happened.clear();
    EXPECT_EQ (press (juce::KeyPress::leftKey), "");
    for (int step = 2; step <= 4; ++step)
        EXPECT_EQ (press (juce::KeyPress::rightKey), "screen 1, no demo");
    EXPECT_EQ (press (juce::KeyPress::returnKey), "screen 0, demo");
    EXPECT_EQ (press (juce::KeyPress::leftKey), "screen 1, no demo");
    EXPECT_EQ (press (juce::KeyPress::spaceKey), "") << "nothing may play behind the tour";
    EXPECT_EQ (press (',', juce::ModifierKeys::ctrlModifier), "unused ");

    overlay.goToStep (6);
    EXPECT_EQ (press (juce::KeyPress::returnKey), "screen 0, demo, side panel, screen 0, demo");
    EXPECT_EQ (press (juce::KeyPress::returnKey), "no demo, screen 0, completed");
    EXPECT_FALSE (overlay.isVisible());
    EXPECT_EQ (press (juce::KeyPress::escapeKey), "unused ");

    startGuidedTour (overlay, stage, 1, callbacks);
    happened.clear();
    EXPECT_EQ (press (juce::KeyPress::escapeKey), "no demo, screen 1, skipped");
    overlay.skip();
    EXPECT_TRUE (happened.isEmpty());
}
