#pragma once

#include "Basics/CancelFlag.h"
#include "Rendering/ExportProgress.h"

/** Renders one track in the background, while the user drags it out of the window. */
class QvxTrackDragJob : public juce::Thread
{
public:
    /** Renders the file, on the job's thread. Returns a file that doesn't exist when nothing came of it. */
    using Render = std::function<juce::File (const CancelFlag& cancelled, const ExportProgress& progress)>;

    /** The other two are called on the message thread, perhaps after the job is gone.
        @param progressed hears how much is done, of how much
        @param finished   gets the file, also when the render failed, but not when it was cancelled
    */
    QvxTrackDragJob (Render renderFile,
                     std::function<void (int done, int total)> progressed,
                     std::function<void (juce::File)> finished);

    ~QvxTrackDragJob() override;

    void run() override;

    /** Ends the render, and returns when it has ended. */
    void cancelAndWait();

private:
    juce::File renderOrExplain() const;

    const Render render;
    const std::function<void (int, int)> onProgress;
    const std::function<void (juce::File)> onFinished;
    const std::shared_ptr<std::atomic<bool>> cancel = std::make_shared<std::atomic<bool>> (false);
};
