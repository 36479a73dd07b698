#include "Shelf/VersionNoteText.h"

#include "Rows/FindingRows.h"

juce::String versionNoteText (const tarnik::ArrangementVersion& version,
                              bool rebuild,
                              bool breakdownWasAsked,
                              bool outroWasAsked)
{
    juce::StringArray sentences;

    for (const auto& note : version.notes)
    {
        const auto isTranslatable = ! note.titleNode.text.empty();
        const auto title =
            (isTranslatable ? renderTranslatedNode (note.titleNode) : juce::String::fromUTF8 (note.title.c_str()))
                .trim();

        if (title.isNotEmpty())
            sentences.add (title.endsWithChar ('.') ? title : title + ".");
    }

    if (rebuild && (version.outroStart == 0 || outroWasAsked) && (version.breakdownStart == 0 || breakdownWasAsked))
        sentences.add (TRANS ("No additional changes compared to \"Fix problems\"."));

    return sentences.joinIntoString (" ");
}
