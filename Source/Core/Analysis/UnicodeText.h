#pragma once

#include <string>
#include <string_view>

/** Names of files and tracks as code points. */
namespace tarnik
{

/** Reads UTF-8. A byte that belongs to no valid character gives U+FFFD, and reading goes on at the next byte. */
std::u32string decodeUtf8 (std::string_view bytes);

/** Writes UTF-8. */
std::string encodeUtf8 (std::u32string_view text);

/** Lowers the letters of English and of the other western European languages. */
std::u32string toLowerLatin (std::u32string_view text);

/** Whether a character is a space of any kind or ends a line. */
bool isUnicodeSpace (char32_t character);

} // namespace tarnik
