#include "Analysis/UnicodeText.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (UnicodeText, ReadsAndWritesUtf8)
{
    const std::u32string text = U"aß€\U0001F3B9";
    EXPECT_EQ (decodeUtf8 ("aß€\xF0\x9F\x8E\xB9"), text);
    EXPECT_EQ (encodeUtf8 (text), "aß€\xF0\x9F\x8E\xB9");
}

TEST (UnicodeText, ReplacesEveryByteOfABrokenCharacter)
{
    for (const std::string bytes : { "\xC0\x80", // longer than needed
                                     "\xE0\x80", // cut off
                                     "\xF4\x90\x80\x80", // beyond the last character
                                     "\xED\xA0\x80", // a surrogate
                                     "\xFF" })
        EXPECT_EQ (decodeUtf8 (bytes + "a"), std::u32string (bytes.size(), U'\uFFFD') + U"a");

    EXPECT_EQ (decodeUtf8 ("\xC3"
                           "a"),
               U"\uFFFDa");
}

TEST (UnicodeText, LowersLatinLetters) { EXPECT_EQ (toLowerLatin (U"AZ[ÀÖØÞ×ß\u1E9E\u0130Ω"), U"az[àöøþ×ßßi\u0307Ω"); }
