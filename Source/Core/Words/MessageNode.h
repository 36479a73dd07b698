#pragma once

#include "Words/OptionalNumber.h"

#include <concepts>
#include <string>
#include <vector>

namespace tarnik
{

/** A piece of a text that can be translated when it is shown: a template with its arguments, or a fixed text. */
struct MessageNode
{
    std::string text; ///< English template with placeholders "{0}", "{1}" ..., or the fixed text
    std::vector<MessageNode> args; ///< argument i fills placeholder i
    bool literal = false; ///< a fixed text, never translated
};

/** A template to be translated; also for sentences without placeholders. */
MessageNode makeMessageNode (std::string text, std::vector<MessageNode> args);

/** A fixed text, such as the name of a track. */
MessageNode literalMessageNode (std::string text);

/** A whole number. */
MessageNode literalMessageNode (std::integral auto number) { return literalMessageNode (std::to_string (number)); }

/** A measured value with 3 decimals, or "not available". */
MessageNode optionalNumberNode (const OptionalNumber& number);

/** A template with fixed texts and whole numbers for its placeholders. */
template <typename... Values>
MessageNode sentence (std::string text, const Values&... values)
{
    return makeMessageNode (std::move (text), { literalMessageNode (values)... });
}

/** Puts a fixed text between the nodes. */
std::vector<MessageNode> separatedBy (const std::string& separator, const std::vector<MessageNode>& nodes);

/** The English text of a node. */
std::string renderMessageNode (const MessageNode& node);

/** Fills the placeholders of a template. One without an argument stays as it is. */
std::string formatMessage (const std::string& text, const std::vector<std::string>& args);

/** Keeps the nodes of a text together with the English text that they give. */
void joinMessageNodes (std::vector<MessageNode> nodes, std::string& text, std::vector<MessageNode>& textNodes);

/** Writes a number with a decimal comma: "0.850" becomes "0,850". */
std::string decimalComma (std::string number);

} // namespace tarnik
