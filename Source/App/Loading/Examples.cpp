#include "Loading/Examples.h"

#include "Frame/QvxMainView.h"
#include "Intake/AudioFiles.h"

using DownloadState = QvxExampleDownload::State;
using TileState = QvxExampleTiles::State;

Examples::Examples (Services& servicesToUse, QvxMainView& viewToUse, StemLoad& loadToUse)
    : services (servicesToUse),
      view (viewToUse),
      load (loadToUse),
      lastEnds (exampleCatalogue().size(), TileState::notDownloaded)
{
}

void Examples::refreshExampleTiles()
{
    std::vector<QvxExampleTiles::Tile> tiles;

    if (services.downloadAddress.isNotEmpty() && ! services.isReportRun)
        for (size_t i = 0; i < lastEnds.size(); ++i)
            tiles.push_back ((int) i == downloading ? downloadingTile (exampleCatalogue()[i], download->status())
                                                    : exampleTile (exampleCatalogue()[i], folder(), lastEnds[i]));

    view.assistant.setExamples (std::move (tiles));
}

void Examples::openExample (int index)
{
    const auto& entries = exampleCatalogue();

    if (download != nullptr || services.downloadAddress.isEmpty()
        || ! juce::isPositiveAndBelow (index, (int) entries.size()) || ! entries[(size_t) index].offered)
        return;

    const auto& entry = entries[(size_t) index];

    if (isExampleOnDisk (folder(), entry))
        return loadExample (entry);

    downloading = index;
    download = std::make_unique<QvxExampleDownload> (services.downloadAddress, folder(), entry);
    refreshExampleTiles();
}

void Examples::loadExample (const ExampleEntry& entry)
{
    SongSource source;
    source.files = collectAudioFiles ({ exampleFolder (folder(), entry).getFullPathName() });
    source.mode = entry.kind == "fulltrack" ? QvxAudioLoader::Mode::FullMix : QvxAudioLoader::Mode::Stems;
    load.startStemLoad (std::move (source));
}

void Examples::cancelExampleDownload()
{
    if (download != nullptr)
        download->cancel();
}

static TileState tileStateAfter (const QvxExampleDownload::Status& status)
{
    if (status.state == DownloadState::failed)
        return status.noConnection ? TileState::noConnection : TileState::connectionLost;

    return status.state == DownloadState::cancelled ? TileState::paused : TileState::onDisk;
}

void Examples::pollExampleDownload()
{
    if (download == nullptr)
        return;

    const auto status = download->status();

    if (status.state == DownloadState::running)
    {
        // The tiles forget the mouse whenever they are set.
        const auto percent = (int) (100 * status.bytesDone / std::max<juce::int64> (1, status.totalBytes));
        if (std::exchange (shownPercent, percent) != percent)
            refreshExampleTiles();
        return;
    }

    const auto& entry = exampleCatalogue()[(size_t) downloading];
    lastEnds[(size_t) std::exchange (downloading, -1)] = tileStateAfter (status);
    download = nullptr;
    refreshExampleTiles();

    if (status.state == DownloadState::finished)
        loadExample (entry);
}
