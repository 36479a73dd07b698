#include "Import/QvxAssistantView.h"

#include "Kit/Callbacks.h"
#include "Kit/UndoKey.h"

/** The space bar plays what the step is about. */
bool QvxAssistantView::keyPressed (const juce::KeyPress& key)
{
    if (currentStep == AssistantStep::sections && asksForUndo (key))
        return onSectionsUndo != nullptr && onSectionsUndo();

    if (key != juce::KeyPress (juce::KeyPress::spaceKey))
        return false;

    if (currentStep == AssistantStep::grid && onAudition != nullptr)
        callSafely (onAudition, ! gridStep.gridCheck.isListening());
    else if (currentStep == AssistantStep::roles && onPlayAll != nullptr)
        callSafely (onPlayAll, ! roleStep.isPlayingAll());
    else
        return false;
    return true;
}
