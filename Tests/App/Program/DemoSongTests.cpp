#include "Frame/QvxMainView.h"
#include "Program/DemoSong.h"
#include "Support/Pictures.h"

#include <gtest/gtest.h>

TEST (DemoSong, PlaysEveryBarOnce)
{
    const auto song = demoSong();
    const auto& bars = song.analysis.sections.features;
    ASSERT_EQ (bars.size(), 128u);
    EXPECT_EQ (song.bars, 128);

    for (size_t i = 0; i < bars.size(); ++i)
    {
        EXPECT_EQ (bars[i].bar, (int) i + 1);
        EXPECT_DOUBLE_EQ (bars[i].roleLevels[6], bars[i].levels[6] / 2); // the return beside the riser is silent
    }

    EXPECT_DOUBLE_EQ (bars[16].levels[0], 0.65 * 0.4);
    EXPECT_DOUBLE_EQ (bars[16].levels[6], 0.08);
    EXPECT_DOUBLE_EQ (bars[31].levels[6], 1);
}

TEST (DemoSong, ComesAndGoes)
{
    QvxMainView view;
    view.setSize (1440, 900);
    view.showScreen (QvxMainView::arrangementScreen);
    view.arrangeView.setSongLoaded (false);
    const auto empty = writePicture (view, "DemoSongBefore");

    showDemoSong (view);
    writePicture (view, "DemoSong");
    hideDemoSong (view);
    const auto after = writePicture (view, "DemoSongAfter");

    for (int y = 0; y < empty.getHeight(); ++y)
        for (int x = 0; x < empty.getWidth(); ++x)
            ASSERT_EQ (empty.getPixelAt (x, y), after.getPixelAt (x, y)) << x << ", " << y;
}
