#include "DragOut/TrackDragOut.h"

#include "DragOut/TrackDragFile.h"
#include "Files/DragCaches.h"
#include "Frame/QvxMainView.h"
#include "Rendering/QvxTrackDragJob.h"
#include "Rendering/RenderedFiles.h"

TrackDragOut::TrackDragOut (Services& servicesToUse,
                            Song& songToUse,
                            QvxMainView& viewToUse,
                            VersionShelf& shelfToUse,
                            TransitionPlan& planToUse)
    : services (servicesToUse),
      song (songToUse),
      view (viewToUse),
      shelf (shelfToUse),
      plan (planToUse)
{
}

TrackDragOut::~TrackDragOut()
{
    if (job != nullptr)
        job->cancelAndWait();
}

void TrackDragOut::startTrackDragRender (int row)
{
    auto& area = view.arrangeView.getTrackArea();
    const auto track = view.arrangeView.trackAtRow (row);

    if (track < 0 || track == pendingTrack)
        return;

    cancelTrackDrag();
    const auto target = targetFor (track);

    if (target == juce::File())
        area.setDragFailed (row);
    else if (target.existsAsFile())
        area.setDragFile (row, target);
    else
        render (track, target);
}

void TrackDragOut::cancelTrackDrag()
{
    answers = nullptr;

    if (job != nullptr)
        job->cancelAndWait();
    job = nullptr;

    if (const auto track = std::exchange (pendingTrack, -1); track >= 0)
        view.arrangeView.getTrackArea().clearDragState (view.arrangeView.rowOfTrack (track));
}

void TrackDragOut::forgetTrackDrags()
{
    cancelTrackDrag();

    for (int row = 0; row < (int) tarnik::activeTrackIndices (song.currentMaterial()).size(); ++row)
        view.arrangeView.getTrackArea().clearDragState (row);
}

/** No file when there is nothing to render, or no place for it. */
juce::File TrackDragOut::targetFor (int track) const
{
    const auto* version = shelf.shownVersion();
    const auto tracks = tarnik::activeTracks (song.currentMaterial());

    if (version == nullptr || ! juce::isPositiveAndBelow (track, (int) tracks.size()))
        return {};

    const auto key = dragCacheKey (song, *version, plan.gesturePlanWithOverrides (*version));
    const auto name = juce::String::fromUTF8 (tracks[(size_t) track]->name.c_str());
    const auto target = trackDragFile (trackDragFolder (services), key, track, name);

    return target.getParentDirectory().createDirectory().wasOk() ? target : juce::File();
}

void TrackDragOut::render (int track, const juce::File& target)
{
    const auto& version = *shelf.shownVersion();
    const auto gestures = plan.gesturePlanWithOverrides (version);
    const auto snapshot = makeExportSnapshot (
        { &song.currentMaterial(), &song.audio.sources, &song.analysis, &version, &gestures, nullptr });

    const auto renderFile = [snapshot, track, target] (const CancelFlag& cancelled, const ExportProgress& progress)
    {
        const auto part = removeStalePartFiles (target);

        if (renderSingleTrackWav (snapshotInputs (*snapshot), (size_t) track, part, cancelled, progress)
            && ! isRaised (cancelled) && commitPartFile (part, target))
            return target;

        part.deleteFile();
        return juce::File();
    };

    const auto showProgress = [this, track] (int done, int total)
    {
        const auto percent = total > 0 ? juce::roundToInt (done * 100.0 / total) : 0;
        view.arrangeView.getTrackArea().setDragProgress (view.arrangeView.rowOfTrack (track),
                                                         juce::jlimit (0, 99, percent));
    };

    pendingTrack = track;
    answers = std::make_unique<LateAnswers>();
    showProgress (0, 0);

    job = std::make_unique<QvxTrackDragJob> (
        renderFile,
        answers->whileAlive (showProgress),
        answers->whileAlive ([this, track] (const juce::File& file) { onTrackDragRendered (track, file); }));
    job->startThread();
}

void TrackDragOut::onTrackDragRendered (int track, const juce::File& file)
{
    auto& area = view.arrangeView.getTrackArea();
    const auto row = view.arrangeView.rowOfTrack (track);
    pendingTrack = -1;

    if (file.existsAsFile())
        area.setDragFile (row, file);
    else
        area.setDragFailed (row);
}
