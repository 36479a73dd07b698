#include "Kit/FileDragOut.h"

#include "JuceGaps/DesktopDrags.h"
#include "Kit/Callbacks.h"

/** Follows a drag until the mouse lets go. */
struct DragOut final : private juce::MouseListener
{
    void begin (const juce::File& newFile, juce::Component& source)
    {
        file = newFile;
        isOver = false;
        source.addMouseListener (this, false);
    }

    void end()
    {
        isOver = true;
        endTime = juce::Time::getMillisecondCounter();
    }

    bool hasJustBeenOn() const
    {
        constexpr juce::uint32 lateDrop = 1000; // JUCE may hand over a drop after it has told the end of the drag
        return ! isOver || juce::Time::getMillisecondCounter() - endTime < lateDrop;
    }

    juce::File file;

private:
    void mouseUp (const juce::MouseEvent& event) override
    {
        event.eventComponent->removeMouseListener (this);
        forgetDrag (*event.eventComponent);
    }

    bool isOver = true;
    juce::uint32 endTime = 0;
};

static DragOut lastDrag;

static void startDrag (const juce::File& file, juce::Component& source, std::function<void()> whenDone)
{
    offerOnlyCopies (source);

    const auto end = [whenDone = std::move (whenDone)]
    {
        lastDrag.end();
        callSafely (whenDone);
    };
    if (juce::DragAndDropContainer::performExternalDragDropOfFiles ({ dragName (file) }, false, &source, end))
        lastDrag.begin (file, source);
}

std::function<void (const juce::File&, juce::Component&, std::function<void()>)> dragFileOut = startDrag;

bool isDraggedOut (const juce::StringArray& paths)
{
    return paths.size() == 1 && juce::File (paths[0]) == lastDrag.file && lastDrag.hasJustBeenOn();
}
