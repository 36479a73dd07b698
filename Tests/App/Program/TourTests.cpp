#include "App/Loading/LoadingSubjects.h"
#include "Program/Tour.h"

namespace
{
class TourTest : public LoadingSubjects
{
protected:
    TourTest()
    {
        tour.onEnded = [this] { ++ends; };
        load.onLoadBegins = [this] { tour.endForLoad(); };
        view.setSize (1440, 900);
        view.arrangeView.setSongLoaded (false);
    }

    /** Presses a key for each step, as it comes from a window that has just opened and focused nothing in it. */
    void next (int steps)
    {
        for (int i = 0; i < steps; ++i)
            EXPECT_TRUE (view.keyPressed (juce::KeyPress (juce::KeyPress::rightKey), nullptr));
    }

    bool wasSeen() const { return readSetting (services.dataFolder, "tourSeen"); }

    Tour tour { services, view, shelf, load };
    int ends = 0; ///< of the invented song
};
} // namespace

TEST_F (TourTest, ShowsAnInventedSongToANewUserOnce)
{
    writeSetting (services.dataFolder, "sideDockCollapsed", true);
    tour.decideTourAtStart();
    ASSERT_TRUE (tour.isRunning());
    EXPECT_EQ (view.getCurrentScreen(), QvxMainView::assistantScreen);

    next (4);
    EXPECT_EQ (view.getCurrentScreen(), QvxMainView::arrangementScreen);
    EXPECT_TRUE (view.arrangeView.getVersionBar().isVisible());
    EXPECT_EQ (ends, 0);

    next (4);
    EXPECT_FALSE (tour.isRunning());
    EXPECT_FALSE (view.arrangeView.getVersionBar().isVisible());
    EXPECT_EQ (view.getCurrentScreen(), QvxMainView::assistantScreen);
    EXPECT_EQ (ends, 1);
    EXPECT_TRUE (wasSeen());

    tour.decideTourAtStart();
    EXPECT_FALSE (tour.isRunning());
}

TEST_F (TourTest, GivesWayToALoadAndComesBack)
{
    tour.decideTourAtStart();
    next (5);
    load.startStemLoad (sourceOf ({ folder.file ("missing.wav").getFullPathName() }));
    EXPECT_FALSE (tour.isRunning());
    EXPECT_FALSE (wasSeen());

    tour.startTour(); // while the song loads
    EXPECT_FALSE (tour.isRunning());
    waitForLoad();

    tour.startTour();
    view.tourOverlay.skip();
    EXPECT_TRUE (wasSeen());
}

TEST_F (TourTest, LeavesTheUsersVersionsAlone)
{
    shelf.addVersionCard ({}, 5);
    tour.decideTourAtStart();
    EXPECT_FALSE (tour.isRunning());

    tour.startTour();
    next (8);
    EXPECT_EQ (ends, 0);
}
