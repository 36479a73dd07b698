#include "Rendering/QvxTrackDragJob.h"

QvxTrackDragJob::QvxTrackDragJob (Render renderFile,
                                  std::function<void (int, int)> progressed,
                                  std::function<void (juce::File)> finished)
    : Thread ("Arrangement track drag render"),
      render (std::move (renderFile)),
      onProgress (std::move (progressed)),
      onFinished (std::move (finished))
{
}

QvxTrackDragJob::~QvxTrackDragJob() { cancelAndWait(); }

void QvxTrackDragJob::cancelAndWait()
{
    *cancel = true;
    stopThread (-1);
}

/** Memory may run out, and files do what they like: that ends the render, not the program. */
juce::File QvxTrackDragJob::renderOrExplain() const
{
    const auto report = [this] (int done, int total, const juce::String&)
    {
        if (onProgress)
            juce::MessageManager::callAsync ([onProgress = onProgress, done, total] { onProgress (done, total); });
    };

    try
    {
        return render ? render (cancel, report) : juce::File();
    }
    catch (const std::exception& error)
    {
        juce::Logger::writeToLog ("Export | track render ended early | " + juce::String (error.what()));
        return {};
    }
}

void QvxTrackDragJob::run()
{
    const auto file = renderOrExplain();
    const auto isThere = file.existsAsFile();

    if (*cancel && ! isThere)
    {
        juce::Logger::writeToLog ("Export | track render cancelled");
        return;
    }

    juce::Logger::writeToLog (isThere ? "Export | track render completed | " + file.getFileName()
                                      : juce::String ("Export | track render failed"));

    if (! *cancel && onFinished)
        juce::MessageManager::callAsync ([onFinished = onFinished, file] { onFinished (file); });
}
