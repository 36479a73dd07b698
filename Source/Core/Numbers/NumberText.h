#pragma once

#include <string>
#include <string_view>

/** Numbers as text by ECMAScript's rules, whatever the language of the machine. */
namespace tarnik
{

/** A number with a fixed count of decimals. Halves of the exact value round away from zero:
    2.5 gives "3", but 1.005 lies just below the half and gives "1.00".
*/
std::string toFixed (double x, int digits);

/** The number that toFixed writes. */
double roundToDecimals (double x, int digits);

/** The number that a text begins with; 0 when there is none. */
double readNumber (std::string_view text);

/** The shortest text that reads back as the same number, such as "123.456" or "1e+21". */
std::string numberToString (double x);

} // namespace tarnik
