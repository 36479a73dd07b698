#include "Plan/BarRanges.h"

#include <gtest/gtest.h>

static QvxExportPlan::Clip clipOfBars (int start, double bars)
{
    QvxExportPlan::Clip clip;
    clip.startBar = start;
    clip.startBeats = (start - 1) * 4;
    clip.offsetSeconds = 1;
    clip.lengthSeconds = bars * 2;
    return clip;
}

TEST (BarRanges, FindTheBarsInWhichRendersDiffer)
{
    // Bars of 1000.5 samples; the second render lacks a channel and ends early.
    juce::AudioBuffer<float> a (2, 10500), b (1, 9000);
    a.clear();
    b.clear();
    a.setSample (0, 500, 0.5f); // bar 1, in both
    b.setSample (0, 500, 0.5f);
    a.setSample (1, 2001, 0.5f); // the first sample of bar 3
    a.setSample (0, 3500, 0.000009f); // too soft to matter
    a.setSample (0, 10499, -0.5f); // in the last bar, which isn't whole

    const auto bars = changedBarsBitset (a, b, 0.0226871, 44100);
    EXPECT_EQ (bars.size(), 11u);
    EXPECT_EQ (barRunsFromBitset (bars), (std::vector<tarnik::BarRange> { { 3, 3 }, { 11, 11 } }));

    EXPECT_TRUE (changedBarsBitset (a, b, 0, 44100).empty());
    EXPECT_EQ (barRunsFromBitset ({ false, false, true, true, true, false, false, false, true }),
               (std::vector<tarnik::BarRange> { { 3, 5 }, { 9, 9 } }));
}

TEST (BarRanges, ClipsLeaveThemOut)
{
    auto tail = clipOfBars (4, 1);
    tail.tail = true;

    const auto pieces = clipsOutsideBarRanges ({ clipOfBars (1, 8), tail, clipOfBars (10, 2.02), clipOfBars (4, 2) },
                                               { { 4, 5 }, { 10, 11 } },
                                               2);
    ASSERT_EQ (pieces.size(), 2u); // what is left of the third clip can't be heard
    EXPECT_EQ (pieces[0].lengthSeconds, 6);
    EXPECT_EQ (pieces[1].startBar, 6);
    EXPECT_EQ (pieces[1].startBeats, 20);
    EXPECT_EQ (pieces[1].lengthBeats, 12);
    EXPECT_EQ (pieces[1].offsetSeconds, 11);
}
