#include "Files/ExportFileNames.h"

#include <gtest/gtest.h>

static juce::String utf8 (const char* text) { return juce::String::fromUTF8 (text); }

TEST (ExportFileNames, EverySystemTakesThem)
{
    struct Case
    {
        juce::String name;
        int limit;
        juce::String expected;
    };
    const auto letters = juce::String::repeatedString ("x", 150);

    for (const auto& [name, limit, expected] : {
             Case { "Lead Vox / double", 120, "Lead Vox" },
             Case { "Drums...", 120, "Drums" },
             Case { "a:b?c.", 120, "a_b_c" },
             Case { " ... ", 120, "Track" },
             Case { "", 120, "Track" },
             Case { "../../etc", 120, "______etc" },
             Case { "con", 120, "con_" },
             Case { "Com7", 120, "Com7_" },
             Case { utf8 ("lpt\xc2\xb2"), 120, utf8 ("lpt\xc2\xb2_") },
             Case { "COM0", 120, "COM0" },
             Case { "CONSOLE", 120, "CONSOLE" },
             Case { "con", 3, "co_" },
             Case { "con", 2, "co" },
             Case { letters, 120, letters.substring (0, 120) },
             Case { utf8 ("Größe Бас ベース ك"), 120, utf8 ("Größe Бас ベース ك") },
             Case { utf8 ("100 € – „laut“ ☎ 🎹"), 120, "100 _ _ _laut_ _ _" },
         })
        EXPECT_EQ (exportFileName (name, limit), expected);
}

TEST (ExportFileNames, FitIntoTheBytesThatLinuxAllows)
{
    const auto name = safeExportFileName (juce::String::repeatedString (utf8 ("ベ"), 120));
    EXPECT_LE (name.getNumBytesAsUTF8(), 200u);
    EXPECT_GE (name.length(), 60);
}

TEST (ExportFileNames, WavNamesDifferInMoreThanCapitals)
{
    const auto longName = juce::String::repeatedString ("x", 120);
    const juce::StringArray expected { "Bass.wav",
                                       "bass 2.wav",
                                       "Bass 3.wav",
                                       utf8 ("Übung.wav"),
                                       utf8 ("übung 2.wav"),
                                       longName + ".wav",
                                       longName.substring (0, 118) + " 2.wav" };
    EXPECT_EQ (uniqueWavNames ({ "Bass", "bass", "Bass", utf8 ("Übung"), utf8 ("übung"), longName, longName }),
               expected);
}
