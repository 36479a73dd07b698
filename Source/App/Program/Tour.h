#pragma once

#include "Loading/StemLoad.h"
#include "Shelf/VersionShelf.h"
#include "Shell/LateAnswers.h"

/** The guided tour: offered at the first start, and whenever the user asks for it. While the shelf is empty, an invented song
    stands in for the user's. */
class Tour
{
public:
    Tour (Services& services, QvxMainView& view, const VersionShelf& shelf, const StemLoad& load);

    std::function<void()> onEnded; ///< the invented song has gone: the views have to show the open song again

    /** Starts the tour for a user who hasn't seen it and has nothing else open. */
    void decideTourAtStart();

    void startTour(); ///< does nothing while a song is loading
    void endForLoad(); ///< a load begins: the tour is offered again at the next start
    bool isRunning() const;

private:
    void showDemo (bool isWanted);
    void finished();

    Services& services;
    QvxMainView& view;
    const VersionShelf& shelf;
    const StemLoad& load;

    bool demoShown = false;
    bool tourEndedByLoad = false;
};

/** Whether the tour begins by itself.
    @param isBusy there is a song, or one is loading */
bool tourWantedAtStart (bool hasSettings, bool wasSeen, bool isBusy);
