#include "Basics/Placeholders.h"

#include <gtest/gtest.h>

TEST (Placeholders, AreFilledInOnePass)
{
    struct Case
    {
        const char* text;
        const char* expected;
    };
    const Case cases[] {
        { "NAME, COUNT sections", "TOTAL COUNT, 7 sections" }, // the name is not searched for placeholders
        { "COUNT items. See FILENAME, not FILE", "7 items. See notes.txt, not a.wav" },
        { "NUM of NUM", "3 of 3" },
        { "é NUM ü", "é 3 ü" },
        { "nothing to fill", "nothing to fill" },
    };

    for (const auto& [text, expected] : cases)
        EXPECT_EQ (fillPlaceholders (juce::String::fromUTF8 (text),
                                     { { "NAME", "TOTAL COUNT" },
                                       { "FILE", "a.wav" },
                                       { "FILENAME", "notes.txt" },
                                       { "COUNT", "7" },
                                       { "NUM", "3" } })
                       .toStdString(),
                   expected);
}
