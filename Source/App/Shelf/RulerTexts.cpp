#include "Shelf/RulerTexts.h"

static RulerNotice noticeOf (const juce::String& event)
{
    if (event == "template")
        return { TRANS ("Sections reset: new template"),
                 TRANS ("Your moved boundaries were reset because you picked another template.") };

    if (event == "genre")
        return { TRANS ("Sections reset: new genre"),
                 TRANS ("Your moved boundaries were reset because you picked another genre.") };

    if (event == "target length")
        return { TRANS ("Sections reset: new length"),
                 TRANS ("Your moved boundaries were reset because the target length changed.") };

    if (event == "template sections")
        return { TRANS ("Sections reset: template edited"),
                 TRANS ("Your moved boundaries were reset because the template's sections were edited.") };

    if (event == "version gone")
        return {
            TRANS ("Dragged version is gone"),
            TRANS (
                "The version you moved boundaries on did not come back after rebuilding. The first version is shown; "
                "your boundaries still apply.")
        };

    return {};
}

RulerNotice rulerNoticeTexts (const juce::String& event, const tarnik::ArrangementVersion* shown)
{
    const auto notice = noticeOf (event);

    // From this status on, a version couldn't use the lengths.
    if (notice.text.isEmpty() && shown != nullptr && shown->handLengthsStatus >= tarnik::HandPlanUse::wrongCount)
        return { TRANS ("Sections not used here"),
                 TRANS ("Your moved boundaries could not be used on this version. It follows the template.") };

    return notice;
}

juce::String boundaryLockReason (const ShelfCard* card)
{
    if (card == nullptr)
        return TRANS ("This is the Original. Pick a version above to move sections.");

    if (card->rolled)
        return TRANS ("Sections can't be moved on a rolled version.");

    return card->isOrdinary() ? juce::String()
                              : TRANS ("Sections can't be moved on this card. Pick a numbered version.");
}
