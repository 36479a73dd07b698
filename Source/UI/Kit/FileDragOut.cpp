#include "Kit/FileDragOut.h"

#include "JuceGaps/DesktopDrags.h"

static void startDrag (const juce::File& file, juce::Component& source, std::function<void()> whenDone)
{
    offerOnlyCopies (source);
    juce::DragAndDropContainer::performExternalDragDropOfFiles ({ dragName (file) },
                                                                false,
                                                                &source,
                                                                std::move (whenDone));
}

std::function<void (const juce::File&, juce::Component&, std::function<void()>)> dragFileOut = startDrag;
