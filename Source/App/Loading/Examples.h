#pragma once

#include "Loading/ExampleTile.h"
#include "Loading/StemLoad.h"

/** The example pieces that can be downloaded and opened. A build that knows no server offers none. */
class Examples
{
public:
    Examples (Services& services, QvxMainView& view, StemLoad& load);

    void refreshExampleTiles();

    /** Loads an example, or downloads it first. */
    void openExample (int index);

    void cancelExampleDownload();
    void pollExampleDownload(); ///< at every tick

private:
    juce::File folder() const { return services.dataFolder.getChildFile ("examples"); }
    void loadExample (const ExampleEntry& entry);

    Services& services;
    QvxMainView& view;
    StemLoad& load;

    std::vector<QvxExampleTiles::State> lastEnds; ///< how the last download of each example ended
    int downloading = -1; ///< place of the example that is being downloaded
    int shownPercent = 0;
    std::unique_ptr<QvxExampleDownload> download;
};
