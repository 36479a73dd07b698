#include "Shelf/VersionNoteText.h"
#include "Shell/InterfaceLanguage.h"

#include <gtest/gtest.h>

TEST (VersionNoteText, SaysWhenARebuildMadeNoDifference)
{
    tarnik::ArrangementVersion version;
    const juce::String noChange = "No additional changes compared to \"Fix problems\".";
    EXPECT_EQ (versionNoteText (version, true, false, false), noChange);
    EXPECT_EQ (versionNoteText (version, false, false, false), "");

    version.notes = { { "good", " Breakdown from bar 33 ", "" },
                      { "good", " ", "" },
                      { "warn", "Bar 7 is thin.", "" } };
    version.breakdownStart = 33;
    version.outroStart = 97;
    const juce::String titles = "Breakdown from bar 33. Bar 7 is thin.";
    EXPECT_EQ (versionNoteText (version, true, true, true), titles + " " + noChange);
    EXPECT_EQ (versionNoteText (version, true, true, false), titles);
    EXPECT_EQ (versionNoteText (version, true, false, true), titles);
}

TEST (VersionNoteText, SpeaksTheLanguageOfTheInterface)
{
    tarnik::ArrangementVersion version;
    version.notes = { tarnik::makeNote ("good", tarnik::sentence ("{0} takes a breath from bar {1}", "Pad", 33), "") };

    applyLanguage ("de");
    const auto german = versionNoteText (version, true, false, false);
    applyLanguage ("en");

    EXPECT_EQ (german,
               juce::String::fromUTF8 ("Pad macht ab Takt 33 eine Pause. Keine weiteren Änderungen gegenüber "
                                       "\"Probleme beheben\"."));
    EXPECT_EQ (versionNoteText (version, false, false, false), "Pad takes a breath from bar 33.");
}
