#include "Rendering/QvxTrackDragJob.h"

#include "Basics/DetachedWork.h"

/** Memory may run out, and files do what they like: that ends the render, not the program. */
static juce::File
    renderOrExplain (const QvxTrackDragJob::Render& render, const CancelFlag& cancelled, const ExportProgress& progress)
{
    try
    {
        return render ? render (cancelled, progress) : juce::File();
    }
    catch (const std::exception& error)
    {
        juce::Logger::writeToLog ("Export | track render ended early | " + juce::String (error.what()));
        return {};
    }
}

QvxTrackDragJob::QvxTrackDragJob (Render renderFile,
                                  std::function<void (int, int)> progressed,
                                  std::function<void (juce::File)> finished)
{
    const auto report = [progressed = std::move (progressed)] (int done, int total, const juce::String&)
    {
        if (progressed)
            juce::MessageManager::callAsync ([progressed, done, total] { progressed (done, total); });
    };

    const auto run =
        [render = std::move (renderFile), report, finished = std::move (finished), cancelled = CancelFlag (cancel)]
    {
        const auto file = renderOrExplain (render, cancelled, report);
        const auto isThere = file.existsAsFile();

        if (isRaised (cancelled) && ! isThere)
        {
            juce::Logger::writeToLog ("Export | track render cancelled");
            return;
        }

        juce::Logger::writeToLog (isThere ? "Export | track render completed | " + file.getFileName()
                                          : juce::String ("Export | track render failed"));

        if (! isRaised (cancelled) && finished)
            juce::MessageManager::callAsync ([finished, file] { finished (file); });
    };

    ended = startDetached (run);
}

QvxTrackDragJob::~QvxTrackDragJob()
{
    constexpr std::chrono::milliseconds longestWait (200);

    *cancel = true;
    ended.wait_for (longestWait);
}
