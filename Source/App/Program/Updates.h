#pragma once

#include "Shell/LateAnswers.h"
#include "Shell/Services.h"

class QvxMainView;

/** Looks for a newer version of the program and offers it. */
class Updates
{
public:
    Updates (Services& services, QvxMainView& view);
    ~Updates();

    void checkAtStart(); ///< once, quietly unless there is something new
    void checkNow(); ///< the user wants to know

private:
    Services& services;
    QvxMainView& view;
    LateAnswers later;
};
