#pragma once

#include "Loading/StemLoad.h"

/** The example pieces that can be downloaded and opened. */
class Examples
{
public:
    Examples (Services& services, QvxMainView& view, StemLoad& load);
    ~Examples();

    void refreshExampleTiles();
    void openExample (int index);
    void cancelExampleDownload();
    void pollExampleDownload(); ///< at every tick

private:
    Services& services;
    QvxMainView& view;
    StemLoad& load;
};
