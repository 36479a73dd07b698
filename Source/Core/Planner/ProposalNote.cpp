#include "Planner/ProposalNote.h"

namespace tarnik
{

ProposalNote makeNote (std::string level, MessageNode title, std::string text)
{
    auto english = renderMessageNode (title);
    return { std::move (level), std::move (english), std::move (text), std::move (title) };
}

} // namespace tarnik
