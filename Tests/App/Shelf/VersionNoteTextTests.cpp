#include "Shelf/VersionNoteText.h"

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
