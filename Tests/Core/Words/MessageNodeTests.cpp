#include "Words/MessageNode.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (MessageNode, FillsPlaceholdersOfOneOrTwoDigits)
{
    const std::vector<std::string> args { "3", "{0}", "c", "d", "e", "f", "g", "h", "i", "j", "eleventh" };

    for (const auto& [text, expected] : { std::pair { "{0} of {01}, {0}", "3 of {0}, 3" },
                                          { "{10} {11} {010}", "eleventh {11} {010}" },
                                          { "{} { } {a} {-1} {{0}", "{} { } {a} {-1} {3" },
                                          { "open {0", "open {0" },
                                          { "end {", "end {" } })
        EXPECT_EQ (formatMessage (text, args), expected);
}

TEST (MessageNode, JoinsNodesAndKeepsThem)
{
    std::string text;
    std::vector<MessageNode> nodes;
    const auto inner = makeMessageNode ("kick gap is {0}", { optionalNumberNode ({}) });
    joinMessageNodes ({ makeMessageNode ("In {0}, {1}.", { literalMessageNode ("{1}"), inner }),
                        literalMessageNode (" "),
                        sentence ("{0} of {1}", decimalComma ("0.850"), 8) },
                      text,
                      nodes);

    EXPECT_EQ (text, "In {1}, kick gap is not available. 0,850 of 8");
    ASSERT_EQ (nodes.size(), 3u);
    EXPECT_FALSE (nodes[0].literal);
    EXPECT_TRUE (nodes[0].args[0].literal);
}
