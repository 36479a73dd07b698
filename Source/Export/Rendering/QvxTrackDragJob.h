#pragma once

#include "Basics/CancelFlag.h"
#include "Rendering/ExportProgress.h"

#include <future>

/** Renders one track in the background, while the user drags it out of the window. */
class QvxTrackDragJob
{
public:
    /** Renders the file, on the job's thread, from what it owns. Returns a file that doesn't exist when nothing came of it. */
    using Render = std::function<juce::File (const CancelFlag& cancelled, const ExportProgress& progress)>;

    /** Begins at once. The other two are called on the message thread, perhaps after the job is gone.
        @param progressed hears how much is done, of how much
        @param finished   gets the file, also when the render failed, but not when it was cancelled
    */
    QvxTrackDragJob (Render renderFile,
                     std::function<void (int done, int total)> progressed,
                     std::function<void (juce::File)> finished);

    /** Cancels the render, and waits for its end unless the drive of the track keeps silent. */
    ~QvxTrackDragJob();

private:
    const std::shared_ptr<std::atomic<bool>> cancel = std::make_shared<std::atomic<bool>> (false);
    std::future<void> ended;

    JUCE_DECLARE_NON_COPYABLE (QvxTrackDragJob)
};
