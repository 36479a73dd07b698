#include "Kit/Palette.h"
#include "Support/TestMouse.h"
#include "Timeline/QvxSectionRuler.h"

#include <gtest/gtest.h>

namespace
{
constexpr int sectionRow = 10, tickRow = 40; ///< heights at which the mouse works

/** A ruler with four sections of 16 bars, ten pixels to a bar, that keeps what it reports. */
struct DeskWithRuler : QvxSectionRuler::FindingDotListener
{
    DeskWithRuler()
    {
        ruler.setSize (headWidth + 640, QvxSectionRuler::preferredHeight);
        ruler.setHeadWidth (headWidth);
        ruler.setVisibleRange (wholePiece);
        ruler.setSections (sections);
        ruler.setPlanGeneration (7);
        ruler.addFindingDotListener (this);

        ruler.onSeek = [this] (double bar) { report << "seek " << bar << ' '; };
        ruler.onZoomScroll = [this] (int count, double first) { report << count << " bars from " << first << ' '; };
        ruler.onBoundaryMoved = [this] (int plan, int boundary, int start)
        { report << "plan " << plan << ": boundary " << boundary << " to " << start << ' '; };
    }

    void findingDotClicked (int id) override { report << "finding " << id << ' '; }

    void pressAt (double bar, int y, juce::ModifierKeys keys = {})
    {
        mouse.moveTo (ruler, at (bar, y));
        mouse.press (keys);
    }

    void dragTo (double bar, int y) { mouse.moveTo (ruler, at (bar, y)); }

    static juce::Point<int> at (double bar, int y) { return { headWidth + juce::roundToInt ((bar - 1.0) * 10.0), y }; }

    /** What was reported since the last time. */
    std::string reported()
    {
        const auto text = report.str();
        report.str ({});
        return text.substr (0, text.find_last_not_of (' ') + 1);
    }

    static constexpr int headWidth = 200;
    const QvxVisibleRange wholePiece { 1.0, 64, 2.0 };
    const std::vector<RulerSection> sections { { "Intro", 1, 17 },
                                               { "Drop", 17, 33 },
                                               { "Break", 33, 49 },
                                               { "Drop", 49, 65 } };
    QvxSectionRuler ruler;
    TestMouse mouse { ruler };
    std::ostringstream report;
};
} // namespace

TEST (QvxSectionRuler, AClickSeeksAndADragScrollsAndZooms)
{
    struct Case
    {
        double pressBar;
        int y;
        juce::Point<int> distance;
        const char* report;
    };
    const Case cases[] = {
        { 41.0, sectionRow, {}, "seek 33" },
        { 41.5, tickRow, {}, "seek 41.5" },
        { 41.5, tickRow, { 2, -2 }, "seek 41.7" },
        { 17.0, sectionRow, {}, "seek 17" }, // on a boundary
        { 0.9, sectionRow, {}, "" }, // in the head column
        { 33.0, tickRow, { 0, 90 }, "128 bars from -31" },
        { 33.0, tickRow, { 0, -90 }, "32 bars from 17" },
        { 35.0, sectionRow, { 100, 0 }, "64 bars from -9" },
        { 33.0, tickRow, { 0, 900 }, "65536 bars from -32735" },
    };
    DeskWithRuler desk;
    desk.ruler.setBoundaryEditable (true);
    for (auto& [bar, y, distance, report] : cases)
    {
        desk.pressAt (bar, y);
        desk.mouse.moveTo (desk.ruler, DeskWithRuler::at (bar, y) + distance);
        desk.mouse.release();
        EXPECT_EQ (desk.reported(), report) << bar;
    }
}

TEST (QvxSectionRuler, ABoundaryMovesInPhrasesAndLeavesEachSectionFourBars)
{
    struct Case
    {
        double dropBar;
        juce::ModifierKeys keys;
        const char* label;
        const char* report;
    };
    const Case cases[] = {
        { 25.7, {}, "24 | 8", "plan 7: boundary 1 to 25" },
        { 25.7, juce::ModifierKeys::altModifier, "25 | 7", "plan 7: boundary 1 to 26" },
        { 60.0, {}, "28 | 4", "plan 7: boundary 1 to 29" },
        { -9.0, {}, "4 | 28", "plan 7: boundary 1 to 5" },
        { 18.0, {}, "16 | 16", "" },
    };
    DeskWithRuler desk;
    desk.ruler.setBoundaryEditable (true);
    for (auto& [bar, keys, label, report] : cases)
    {
        desk.pressAt (17.2, sectionRow, keys);
        desk.dragTo (bar, sectionRow);
        EXPECT_EQ (desk.ruler.getDragLabel(), label);
        desk.mouse.release();
        EXPECT_EQ (desk.ruler.getDragLabel(), "");
        EXPECT_EQ (desk.reported(), report) << bar;
    }
}

TEST (QvxSectionRuler, ADragThatLosesItsGroundIsDropped)
{
    const std::function<void (DeskWithRuler&)> events[] = {
        [] (auto& desk) { EXPECT_TRUE (desk.ruler.keyPressed (juce::KeyPress (juce::KeyPress::escapeKey))); },
        [] (auto& desk) {
            desk.ruler.setSections ({ { "Loop", 1, 9 } });
        },
        [] (auto& desk) {
            desk.ruler.setVisibleRange ({ 1.0, 32, 2.0 });
        },
        [] (auto& desk) { desk.ruler.setBoundaryEditable (false); },
    };
    for (auto& event : events)
    {
        DeskWithRuler desk;
        desk.ruler.setBoundaryEditable (true);
        desk.pressAt (17.0, sectionRow);
        desk.dragTo (25.0, sectionRow);
        desk.ruler.setVisibleRange (desk.wholePiece); // nothing new
        EXPECT_EQ (desk.ruler.getDragLabel(), "24 | 8");

        event (desk);
        desk.dragTo (29.0, sectionRow);
        desk.mouse.release();
        EXPECT_EQ (desk.reported(), "");
    }
}

TEST (QvxSectionRuler, ALockedBoundaryTellsWhy)
{
    DeskWithRuler desk;
    desk.ruler.setBoundaryLockReason ("This is the original.");
    const auto hintIsShown = [&desk]
    {
        const auto inTheBubble = DeskWithRuler::at (17.0, 30);
        return desk.ruler.createComponentSnapshot (desk.ruler.getLocalBounds())
                   .getPixelAt (inTheBubble.x, inTheBubble.y)
               == Palette::raised;
    };

    desk.pressAt (17.0, sectionRow);
    EXPECT_EQ (desk.ruler.getTooltip(), "This is the original.");
    desk.mouse.release();
    EXPECT_EQ (desk.reported(), "seek 17");
    EXPECT_FALSE (hintIsShown());

    desk.pressAt (17.0, sectionRow);
    desk.dragTo (20.0, sectionRow);
    desk.mouse.release();
    EXPECT_EQ (desk.reported(), "");
    EXPECT_TRUE (hintIsShown());
    EXPECT_EQ (desk.ruler.getTooltip(), "") << "it would cover the hint";

    desk.ruler.setBoundaryLockReason ({});
    EXPECT_FALSE (hintIsShown());
}

TEST (QvxSectionRuler, AClickOnAFindingMarkSelectsTheFinding)
{
    DeskWithRuler desk;
    desk.ruler.setFindingDots ({ { "Too loud", 35, 37, 4, 0 } }, -1);
    constexpr int markRow = 23;

    desk.pressAt (40.0, markRow);
    EXPECT_EQ (desk.ruler.getTooltip(), "Too loud");
    desk.mouse.release();
    EXPECT_EQ (desk.reported(), "finding 4");

    desk.pressAt (40.0, markRow);
    desk.dragTo (50.0, markRow);
    desk.mouse.release();
    EXPECT_EQ (desk.reported(), "");
}

TEST (RulerFindingMarks, ASectionShowsItsWorstFinding)
{
    using Dots = std::vector<RulerFindingDot>;
    const RulerFindingDot good { "good", 17, 20, 0, 2 }, warning { "warning", 30, 40, 1, 1 },
        bad { "bad", 20, 21, 2, 0 }, everywhere { "everywhere", 1, 65, 3, 0 }, elsewhere { "elsewhere", 33, 40, 4, 0 };
    struct Case
    {
        Dots dots;
        int selected;
        int id, tone;
    };
    const Case cases[] = {
        { { good, warning, bad }, -1, 2, 0 },
        { { good, warning, elsewhere }, -1, 1, 1 },
        { { warning, bad }, 1, 1, 0 }, // the selected finding in the colour of the worst
        { { warning, everywhere }, 3, 3, 1 },
        { { good }, -1, -1, -1 },
        { { everywhere, elsewhere }, 3, -1, -1 },
    };
    for (auto& [dots, selected, id, tone] : cases)
    {
        const SectionTimeline timeline { { 1.0, 64, 2.0 }, { { "Drop", 17, 33 } }, { 640, 50 } };
        const auto marks = makeFindingMarks (timeline, dots, selected);
        ASSERT_EQ (marks.size(), id >= 0 ? 1u : 0u);
        if (id >= 0)
        {
            EXPECT_EQ (marks[0].id, id);
            EXPECT_EQ (marks[0].tone, tone);
            EXPECT_EQ (marks[0].selected, id == selected);
        }
    }
}

TEST (QvxSectionRuler, TheUsersOwnOrderCanBeChosenOnceThereIsOne)
{
    DeskWithRuler desk;
    desk.ruler.setHeadWidth (340);
    desk.ruler.setSortControlVisible (true);
    std::vector<int> chosen;
    desk.ruler.onSortChosen = [&chosen] (QvxTrackSort::Mode mode) { chosen.push_back (mode); };
    const auto clickSegment = [&desk] (int index)
    {
        desk.mouse.moveTo (desk.ruler, { 50 + 78 * index, 25 });
        desk.mouse.press();
        desk.mouse.release();
    };

    clickSegment (QvxTrackSort::custom);
    desk.ruler.setSortSelection (QvxTrackSort::custom);
    desk.ruler.setCustomSortAvailable (false); // back to the names
    clickSegment (QvxTrackSort::byName);
    EXPECT_TRUE (chosen.empty());

    clickSegment (QvxTrackSort::byRole);
    desk.ruler.setCustomSortAvailable (true);
    clickSegment (QvxTrackSort::custom);
    EXPECT_EQ (chosen, std::vector<int> ({ QvxTrackSort::byRole, QvxTrackSort::custom }));
}

TEST (QvxSectionRuler, NamesTheSectionsThatAreTooNarrowForTheirNames)
{
    DeskWithRuler desk;
    desk.ruler.setSections ({ { "Intro", 1, 17 }, { "Breakdown", 17, 20 }, { "Drop", 20, 65 } });
    const auto tooltipAt = [&] (double bar)
    {
        desk.mouse.moveTo (desk.ruler, DeskWithRuler::at (bar, sectionRow));
        return desk.ruler.getTooltip();
    };
    EXPECT_EQ (tooltipAt (18.5), "Breakdown");
    EXPECT_NE (tooltipAt (8.0), "Intro");
}
