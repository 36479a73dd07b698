#include "Words/MessageNode.h"

#include "Numbers/NumberText.h"

#include <algorithm>
#include <charconv>
#include <string_view>

namespace tarnik
{

MessageNode makeMessageNode (std::string text, std::vector<MessageNode> args)
{
    return { std::move (text), std::move (args), false };
}

MessageNode literalMessageNode (std::string text) { return { std::move (text), {}, true }; }

MessageNode optionalNumberNode (const OptionalNumber& number)
{
    return number.has ? literalMessageNode (toFixed (number.value, 3)) : sentence ("not available");
}

std::vector<MessageNode> separatedBy (const std::string& separator, const std::vector<MessageNode>& nodes)
{
    std::vector<MessageNode> separated;

    for (const auto& node : nodes)
    {
        if (! separated.empty())
            separated.push_back (literalMessageNode (separator));

        separated.push_back (node);
    }

    return separated;
}

std::string renderMessageNode (const MessageNode& node)
{
    if (node.literal)
        return node.text;

    std::vector<std::string> args (node.args.size());
    std::transform (node.args.begin(), node.args.end(), args.begin(), renderMessageNode);
    return formatMessage (node.text, args);
}

/** The argument for a text that begins with a placeholder of one or two digits; none for any other text. */
static const std::string* argumentFor (std::string_view text, const std::vector<std::string>& args)
{
    const auto end = text.find ('}');

    if (text.front() != '{' || end == std::string_view::npos || end < 2 || end > 3)
        return nullptr;

    std::size_t index = 0;
    const auto [stop, error] = std::from_chars (text.data() + 1, text.data() + end, index);
    return error == std::errc() && stop == text.data() + end && index < args.size() ? &args[index] : nullptr;
}

std::string formatMessage (const std::string& text, const std::vector<std::string>& args)
{
    std::string filled;
    filled.reserve (text.size());

    for (std::size_t at = 0; at < text.size(); ++at)
    {
        if (const auto* arg = argumentFor (std::string_view (text).substr (at), args))
        {
            filled += *arg;
            at = text.find ('}', at);
        }
        else
        {
            filled += text[at];
        }
    }

    return filled;
}

void joinMessageNodes (std::vector<MessageNode> nodes, std::string& text, std::vector<MessageNode>& textNodes)
{
    text.clear();

    for (const auto& node : nodes)
        text += renderMessageNode (node);

    textNodes = std::move (nodes);
}

std::string decimalComma (std::string number)
{
    if (const auto point = number.find ('.'); point != std::string::npos)
        number[point] = ',';

    return number;
}

} // namespace tarnik
