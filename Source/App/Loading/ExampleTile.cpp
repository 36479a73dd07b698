#include "Loading/ExampleTile.h"

#include "Basics/Placeholders.h"

using State = QvxExampleTiles::State;
using Tile = QvxExampleTiles::Tile;

static Tile plainTile (const ExampleEntry& entry, State state)
{
    using Icon = QvxExampleTiles::Icon;
    const auto icon = entry.kind == "loops" ? Icon::loops : entry.kind == "fulltrack" ? Icon::fullTrack : Icon::stems;
    return { .title = TRANS (entry.title), .detail = entry.subtitle, .state = state, .icon = icon };
}

static double stagedShare (const ExampleEntry& entry, const juce::File& examples)
{
    const auto missing = missingExampleFiles (exampleStagingFolder (examples, entry), entry).size();
    return entry.files.isEmpty() ? 0 : 1 - (double) missing / entry.files.size();
}

Tile exampleTile (const ExampleEntry& entry, const juce::File& examples, State lastEnd)
{
    if (! entry.offered)
        return plainTile (entry, State::soon);

    if (isExampleOnDisk (examples, entry))
    {
        auto tile = plainTile (entry, State::onDisk);
        tile.tag = TRANS ("on disk");
        tile.hoverDetail =
            fillPlaceholders (TRANS ("Load these NUM files"), { { "NUM", juce::String (entry.files.size()) } });
        return tile;
    }

    auto tile = plainTile (entry, lastEnd == State::onDisk ? State::notDownloaded : lastEnd);
    tile.tag = exampleSizeText (entry.totalBytes);

    if (lastEnd == State::noConnection)
        tile.detail = TRANS ("No connection. Click to try again.");

    if (lastEnd == State::connectionLost || lastEnd == State::paused)
    {
        tile.detail =
            lastEnd == State::paused ? TRANS ("Paused. Click to resume.") : TRANS ("Connection lost. Click to resume.");
        tile.progress = stagedShare (entry, examples);
    }

    return tile;
}

Tile downloadingTile (const ExampleEntry& entry, const QvxExampleDownload::Status& status)
{
    const auto total = status.totalBytes;
    const auto done = std::min (status.bytesDone, total);

    auto tile = plainTile (entry, State::downloading);
    tile.detail =
        fillPlaceholders (TRANS ("Downloading NUM of COUNT files"),
                          { { "NUM", juce::String (status.file) }, { "COUNT", juce::String (status.fileCount) } });
    tile.tag = fillPlaceholders (
        TRANS ("NUM of SIZE"),
        { { "NUM", juce::String ((done + 500'000) / 1'000'000) }, { "SIZE", exampleSizeText (total) } });
    tile.progress = total > 0 ? (double) done / (double) total : 0;
    return tile;
}
