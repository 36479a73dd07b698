#include "Shell/Dialogs.h"
#include "Support/MessageLoop.h"

#include <gtest/gtest.h>

TEST (Dialogs, AWarningDoesntHoldUpWhoGivesIt)
{
    auto isOpen = [] { return juce::Component::getCurrentlyModalComponent() != nullptr; };
    auto* const manager = juce::ModalComponentManager::getInstance();
    juce::Timer::callAfterDelay (3000, [manager] { manager->cancelAllModalComponents(); });

    const auto start = juce::Time::getMillisecondCounter();
    screenDialogs().warn ("A title", "A sentence.");
    EXPECT_LT (juce::Time::getMillisecondCounter() - start, 2000u);

    ASSERT_TRUE (waitUntil (isOpen));
    manager->cancelAllModalComponents();
    EXPECT_TRUE (waitUntil ([&] { return ! isOpen(); }));
}
