#include "Kit/QvxRoleChip.h"

#include <gtest/gtest.h>

static void pick (juce::Component& picker, int role)
{
    dynamic_cast<juce::Button*> (picker.getChildComponent (role))->onClick();
}

TEST (QvxRoleChip, TakesThePickedRole)
{
    QvxRoleChip chip (9, true);
    EXPECT_EQ (chip.getButtonText(), "");
    std::vector<int> reported;
    chip.onRoleChosen = [&] (int role) { reported.push_back (role); };

    const auto picker = chip.makePicker();
    ASSERT_EQ (picker->getNumChildComponents(), 7);
    pick (*picker, 4);
    pick (*picker, 4);
    EXPECT_EQ (chip.getButtonText(), "Harmony");
    EXPECT_EQ (reported, std::vector<int> ({ 4, 4 }));
}

TEST (QvxRoleChip, APickAfterItsEndDoesNothing)
{
    auto chip = std::make_unique<QvxRoleChip> (0, true);
    const auto picker = chip->makePicker();
    chip->onRoleChosen = [&] (int) { chip.reset(); }; // as when the owner rebuilds its rows
    pick (*picker, 1);
    EXPECT_EQ (chip, nullptr);
    pick (*picker, 2);
}
