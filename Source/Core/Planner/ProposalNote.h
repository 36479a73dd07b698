#pragma once

#include "Words/MessageNode.h"

#include <string>

namespace tarnik
{

/** What a rule did, or why it did nothing. */
struct ProposalNote
{
    std::string level; ///< "good", "warn" or "bad"
    std::string title; ///< one line
    std::string text; ///< the explanation, which only reports show; may be empty
    MessageNode titleNode; ///< the title as it is translated; its text is empty where there is only English
};

/** Makes a note whose title can be shown in any language. */
ProposalNote makeNote (std::string level, MessageNode title, std::string text);

} // namespace tarnik
