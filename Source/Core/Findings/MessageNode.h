#pragma once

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

} // namespace tarnik
