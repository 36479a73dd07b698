#include "Shelf/VersionNoteText.h"

juce::String versionNoteText (const tarnik::ArrangementVersion& version,
                              bool rebuild,
                              bool breakdownWasAsked,
                              bool outroWasAsked)
{
    juce::StringArray sentences;

    for (const auto& note : version.notes)
        if (const auto title = juce::String::fromUTF8 (note.title.c_str()).trim(); title.isNotEmpty())
            sentences.add (title.endsWithChar ('.') ? title : title + ".");

    if (rebuild && (version.outroStart == 0 || outroWasAsked) && (version.breakdownStart == 0 || breakdownWasAsked))
        sentences.add ("No additional changes compared to \"Fix problems\".");

    return sentences.joinIntoString (" ");
}
