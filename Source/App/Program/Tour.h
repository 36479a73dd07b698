#pragma once

#include "Shell/LateAnswers.h"
#include "Shell/Services.h"

class QvxMainView;

/** The guided tour: offered at the first start, and whenever the user asks for it. */
class Tour
{
public:
    Tour (Services& services, QvxMainView& view);

    std::function<void()> onEnded; ///< the views have to show the open song again

    void decideTourAtStart();
    void startTour();
    void endForLoad(); ///< a load begins: the tour is offered again at the next start
    bool isRunning() const;

private:
    Services& services;
    QvxMainView& view;
    bool endedByLoad = false;
    LateAnswers later;
};
