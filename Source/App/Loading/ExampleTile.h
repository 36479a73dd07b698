#pragma once

#include "Import/QvxExampleTiles.h"
#include "Loading/QvxExampleDownload.h"

/** What the assistant shows of an example.
    @param lastEnd how its last download ended; `notDownloaded` without one */
QvxExampleTiles::Tile
    exampleTile (const ExampleEntry& entry, const juce::File& examples, QvxExampleTiles::State lastEnd);

/** The same while it is being downloaded. */
QvxExampleTiles::Tile downloadingTile (const ExampleEntry& entry, const QvxExampleDownload::Status& status);
