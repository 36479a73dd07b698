#include "Basics/NestingLimit.h"

#include <gtest/gtest.h>

static juce::String
    nested (const juce::String& open, const juce::String& content, const juce::String& close, int levels)
{
    return juce::String::repeatedString (open, levels) + content + juce::String::repeatedString (close, levels);
}

TEST (NestingLimit, RefusesWhatWouldEndTheProgram)
{
    EXPECT_EQ (parseXmlWithinLimit (nested ("<a>", "", "</a>", 1000000)), nullptr);
    EXPECT_EQ (parseXmlWithinLimit (nested ("<a b='/>'>", "", "</a>", 1000000)), nullptr);
    EXPECT_EQ (parseXmlWithinLimit (nested ("<a><!-- </a> --><?b </a>?><![CDATA[</a>]]>", "", "</a>", 1000000)),
               nullptr);
    EXPECT_EQ (parseXmlWithinLimit ("<!DOCTYPE a [<!ENTITY b '<a>&b;</a>'>]><a>&b;</a>"), nullptr);
    EXPECT_EQ (parseXmlWithinLimit ("<t>&#x"), nullptr); // would be read beyond its end
    EXPECT_TRUE (parseJsonWithinLimit (nested ("[", "", "]", 1000000)).isVoid());
    EXPECT_TRUE (parseJsonWithinLimit (nested ("{\"]\\\"]\":", "1", "}", 1000000)).isVoid());
}

TEST (NestingLimit, ReadsWhatIsNestedLess)
{
    const auto siblings = juce::String::repeatedString ("<b c='>'/><b>&lt;</b><!-- <b> -->", 1000);
    const auto xml = parseXmlWithinLimit ("<?xml version='1.0'?><!DOCTYPE a>" + nested ("<a>", siblings, "</a>", 199));
    ASSERT_NE (xml, nullptr);
    EXPECT_EQ (parseXmlWithinLimit ("<a>" + siblings + "</a>")->getNumChildElements(), 2000);
    EXPECT_EQ (parseXmlWithinLimit ("<a>" + siblings), nullptr);

    const auto json = parseJsonWithinLimit ("[" + juce::String::repeatedString ("{\"[\": '{'}, ", 1000) + "[]]");
    EXPECT_EQ (json.size(), 1001);
}

TEST (NestingLimit, TakesNoXmlWhoseEndIsMissing)
{
    const juce::String whole (
        "<?xml version='1.0'?><!-- a > b --><a><b c='1 > 0'>d &amp; e</b><!-- f --><![CDATA[g]]><h/></a>");
    ASSERT_NE (parseXmlWithinLimit (whole), nullptr);

    for (int length = 0; length < whole.length(); ++length)
        EXPECT_EQ (parseXmlWithinLimit (whole.substring (0, length)), nullptr) << whole.substring (0, length);
}
