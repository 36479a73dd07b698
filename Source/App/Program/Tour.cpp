#include "Program/Tour.h"

#include "Frame/QvxMainView.h"
#include "Program/DemoSong.h"

Tour::Tour (Services& servicesToUse, QvxMainView& viewToUse)
    : services (servicesToUse),
      view (viewToUse)
{
}

bool Tour::isRunning() const { return view.tourOverlay.isRunning(); }

void Tour::decideTourAtStart()
{
    if (! services.isReportRun() && ! readSetting (services.dataFolder, "tourSeen"))
        startTour();
}

void Tour::startTour()
{
    endedByLoad = false;

    const auto showDemo = [this] (bool isShown)
    {
        if (isShown)
            showDemoSong (view);
        else
            callSafely (onEnded);
    };
    const auto finished = [this] (bool)
    {
        if (services.settings.has_value() && ! endedByLoad)
            writeSetting (*services.settings, "tourSeen", true);
    };
    view.startTour ({ showDemo, finished });
}

void Tour::endForLoad()
{
    endedByLoad = isRunning();
    view.tourOverlay.skip();
}
