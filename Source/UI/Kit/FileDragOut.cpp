#include "Kit/FileDragOut.h"

static juce::String dragName (const juce::File& file)
{
#if JUCE_LINUX || JUCE_BSD
    // Programs are handed an address there, and JUCE would leave blanks and signs like # and % in it as they are.
    return juce::URL (file).toString (false);
#else
    return file.getFullPathName();
#endif
}

static void startDrag (const juce::File& file, juce::Component& source, std::function<void()> whenDone)
{
    juce::DragAndDropContainer::performExternalDragDropOfFiles ({ dragName (file) },
                                                                false,
                                                                &source,
                                                                std::move (whenDone));
}

std::function<void (const juce::File&, juce::Component&, std::function<void()>)> dragFileOut = startDrag;
