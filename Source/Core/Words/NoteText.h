#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

/** Words that the notes of a version are made of. */
namespace tarnik
{

/** The time at which a bar starts, such as "1:04". */
std::string barTimeText (int bar, double secondsPerBar);

/** A list such as "A, B, C". */
std::string joinWithCommas (const std::vector<std::string>& words);

/** A list as in a sentence: "A", "A and B", "A, B and C". */
std::string joinWithAnd (const std::vector<std::string>& words);

/** A count and what is counted, such as "1 track" or "3 tracks". */
std::string countText (std::size_t count, std::string_view singular, std::string_view plural);

/** Whether a name holds one of the lower-case words anywhere, in whatever case it is written. */
bool nameHasAnyWord (std::string_view name, const std::vector<std::string_view>& words);

} // namespace tarnik
