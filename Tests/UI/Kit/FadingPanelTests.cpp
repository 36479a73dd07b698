#include "Kit/DelayedCall.h"
#include "Kit/FadingPanel.h"
#include "Support/MessageLoop.h"

#include <gtest/gtest.h>

namespace
{
struct TestPanel : FadingPanel
{
    explicit TestPanel (bool isEditor = false)
        : FadingPanel (isEditor ? Look::editor : Look::page)
    {
        setSize (400, 300);
        onClose = [this] { ++closed; };
    }

    juce::Rectangle<int> panelBounds() const override { return getLocalBounds().reduced (100); }
    void fadedOut() override { ++vanished; }

    int closed = 0, vanished = 0;
};
} // namespace

TEST (FadingPanel, StaysVisibleUntilItHasFadedOut)
{
    for (auto isEditor : { false, true })
    {
        TestPanel panel (isEditor);
        panel.setOpen (true, false);
        EXPECT_TRUE (panel.isVisible());
        EXPECT_EQ (panel.getAlpha(), 1.0f);

        EXPECT_TRUE (panel.keyPressed (juce::KeyPress (juce::KeyPress::escapeKey)));
        EXPECT_FALSE (panel.isOpen());
        EXPECT_TRUE (panel.isVisible());
        EXPECT_EQ (panel.closed, 1);

        EXPECT_TRUE (waitUntil ([&] { return ! panel.isVisible(); }));
        EXPECT_EQ (panel.vanished, 1);
    }
}

TEST (FadingPanel, LeavesOtherKeysToTheWindow)
{
    TestPanel panel;
    panel.setOpen (true, false);
    EXPECT_FALSE (panel.keyPressed (juce::KeyPress ('z', juce::ModifierKeys::ctrlModifier, 0)));
    EXPECT_FALSE (panel.keyPressed (juce::KeyPress (juce::KeyPress::escapeKey, juce::ModifierKeys::shiftModifier, 0)));
    EXPECT_TRUE (panel.isOpen());
}

TEST (DelayedCall, OnlyTheLatestActionHappensAndNoneAfterItsOwner)
{
    juce::StringArray happened;
    auto call = std::make_unique<DelayedCall>();
    call->start (10, [&] { happened.add ("replaced"); });
    call->start (20, [&] { happened.add ("latest"); });
    EXPECT_TRUE (waitUntil ([&] { return ! call->isWaiting(); }));
    EXPECT_EQ (happened.joinIntoString (","), "latest");

    call->start (10, [&] { happened.add ("cancelled"); });
    call->cancel();
    call->start (10, [&] { call.reset(); });
    EXPECT_TRUE (waitUntil ([&] { return call == nullptr; }));

    call = std::make_unique<DelayedCall>();
    call->start (10, [&] { happened.add ("orphan"); });
    call.reset();
    runMessageLoop (50);
    EXPECT_EQ (happened.size(), 1);
}
