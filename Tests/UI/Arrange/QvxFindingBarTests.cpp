#include "Arrange/QvxFindingBar.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

namespace
{
std::vector<QvxFindingList::Item> makeItems (size_t count)
{
    return std::vector<QvxFindingList::Item> (count, { "Too loud", "bars 9-12", 0, false });
}
} // namespace

TEST (QvxFindingBar, TakesTheHeightThatItsFindingsNeed)
{
    struct Case
    {
        size_t findings;
        bool collapsed;
        int height;
    };
    const Case cases[] = { { 0, false, 0 }, { 0, true, 0 }, { 1, false, 96 }, { 6, false, 174 }, { 6, true, 30 } };
    for (auto [findings, collapsed, height] : cases)
    {
        QvxFindingBar bar;
        bar.setFindings (makeItems (findings), -1, 0, {});
        bar.setCollapsed (collapsed);
        EXPECT_EQ (bar.preferredHeight(), height);
        EXPECT_EQ (bar.isVisible(), findings > 0);
    }
}

TEST (QvxFindingBar, TheAttentionLinkTakesClicksButNoDrags)
{
    QvxFindingBar bar;
    bar.setSize (800, 174);
    int clicks = 0;
    bar.onAttentionClicked = [&clicks] { ++clicks; };
    TestMouse mouse (bar);
    const auto pressAndRelease = [&] (int releaseX)
    {
        mouse.wait (1000);
        mouse.moveTo (bar, { 140, 15 });
        mouse.press();
        mouse.moveTo (bar, { releaseX, 15 });
        mouse.release();
    };

    for (auto [needingAttention, releaseX, clicksSoFar] : { std::tuple (3, 140, 1), { 3, 180, 1 }, { -1, 140, 1 } })
    {
        bar.setFindings (makeItems (6), -1, needingAttention, {});
        pressAndRelease (releaseX);
        EXPECT_EQ (clicks, clicksSoFar);
    }
}

TEST (QvxFindingList, ANewSelectionScrollsIntoSightOnce)
{
    QvxFindingList list;
    list.setSize (800, 4 * QvxFindingList::rowHeight);
    auto& viewport = dynamic_cast<juce::Viewport&> (*list.getChildComponent (0));
    struct Case
    {
        int selected, scrollFirst, top;
    };
    const Case cases[] = { { 4, 0, 26 }, { 4, 0, 0 }, { 5, 0, 52 }, { 3, 52, 52 }, { 0, 52, 0 }, { 6, 26, 26 } };
    list.setItems (makeItems (6), -1);
    for (auto [selected, scrollFirst, top] : cases)
    {
        viewport.setViewPosition (0, scrollFirst);
        list.setItems (makeItems (6), selected);
        EXPECT_EQ (viewport.getViewPositionY(), top) << selected;
    }
}

TEST (QvxFindingList, ARowMayVanishWhenItIsAnswered)
{
    QvxFindingList list;
    list.setSize (800, 4 * QvxFindingList::rowHeight);
    TestMouse mouse (list);
    std::vector<std::pair<char, int>> reported;
    const auto answer = [&] (char what)
    {
        return [&, what] (int index)
        {
            reported.emplace_back (what, index);
            list.setItems ({}, -1);
        };
    };
    list.onRowChosen = answer ('r');
    list.onPreviewRequested = answer ('p');
    list.onHideToggled = answer ('h');

    for (auto x : { 100, 712, 755 })
    {
        list.setItems (makeItems (3), -1);
        mouse.wait (1000);
        mouse.moveTo (list, { x, 2 * QvxFindingList::rowHeight + 13 });
        mouse.press();
        mouse.release();
    }
    EXPECT_EQ (reported, (std::vector<std::pair<char, int>> { { 'r', 2 }, { 'p', 2 }, { 'h', 2 } }));
}
