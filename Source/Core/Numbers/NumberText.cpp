#include "Numbers/NumberText.h"

#include "Numbers/NumberRules.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>
#include <span>
#include <stdexcept>
#include <string_view>

namespace tarnik
{

namespace
{

/** Writes a number into the room given, rounded to that many decimals; exact halves go to even. */
std::string_view writeNumber (std::span<char> room, double x, std::chars_format format, int decimals)
{
    const auto written = std::to_chars (room.data(), room.data() + room.size(), x, format, decimals);
    return { room.data(), written.ptr };
}

/** Adds one to the last digit of a decimal text, carrying as far as needed. */
void incrementLastDigit (std::string& text)
{
    for (auto character = text.rbegin(); character != text.rend(); ++character)
    {
        if (*character == '.' || *character == '-')
            continue;

        if (*character != '9')
        {
            ++*character;
            return;
        }

        *character = '0';
    }

    text.insert (text.starts_with ('-') ? 1 : 0, 1, '1');
}

} // namespace

std::string toFixed (double x, int digits)
{
    if (! std::isfinite (x))
        return numberToString (x);

    // The library rounds exact halves to even, so it writes decimals to spare and they are rounded here.
    constexpr auto spareDecimals = 40;
    constexpr auto roomBesideDecimals = 400;

    if (digits > std::numeric_limits<int>::max() - roomBesideDecimals)
        throw std::length_error ("too many decimals");

    const auto decimals = std::max (digits, 0);
    std::string text (static_cast<std::size_t> (decimals + roomBesideDecimals), '\0');
    const auto written = writeNumber (text, orZero (x), std::chars_format::fixed, decimals + spareDecimals);

    const auto firstDropped = written.size() - spareDecimals;
    const auto roundsUp = text[firstDropped] >= '5';
    text.resize (decimals > 0 ? firstDropped : firstDropped - 1);

    if (roundsUp)
        incrementLastDigit (text);

    return text;
}

double readNumber (std::string_view text)
{
    auto value = 0.0;
    std::from_chars (text.data(), text.data() + text.size(), value);
    return value;
}

double roundToDecimals (double x, int digits) { return readNumber (toFixed (x, digits)); }

//==============================================================================
namespace
{

/** A positive number as digits with the point after the first one, times 10^exponent. */
struct DecimalParts
{
    std::string digits;
    int exponent;
};

/*  Takes the fewest correctly rounded digits that read back. The library's own shortest form
    isn't used because it chooses other digits for some powers of two.
*/
DecimalParts shortestDecimal (double x)
{
    constexpr auto mostDecimals = std::numeric_limits<double>::max_digits10 - 1;
    std::array<char, 32> room;
    std::string_view text;

    for (auto decimals = 0; decimals <= mostDecimals; ++decimals)
    {
        text = writeNumber (room, x, std::chars_format::scientific, decimals);

        if (readNumber (text) == x)
            break;
    }

    const auto exponentMark = text.find ('e');
    std::string digits (text.substr (0, exponentMark));
    std::erase (digits, '.');

    return { digits, std::stoi (std::string (text.substr (exponentMark + 1))) };
}

} // namespace

std::string numberToString (double x)
{
    if (std::isnan (x))
        return "NaN";

    if (x == 0.0)
        return "0";

    if (x < 0.0)
        return "-" + numberToString (-x);

    if (std::isinf (x))
        return "Infinity";

    auto [digits, exponent] = shortestDecimal (x);

    if (exponent > 20 || exponent < -6)
    {
        if (digits.size() > 1)
            digits.insert (1, ".");

        return digits + (exponent < 0 ? "e-" : "e+") + std::to_string (std::abs (exponent));
    }

    if (exponent < 0)
        return "0." + std::string (static_cast<std::size_t> (-exponent - 1), '0') + digits;

    const auto wholeDigits = static_cast<std::size_t> (exponent) + 1;

    if (digits.size() <= wholeDigits)
        digits.append (wholeDigits - digits.size(), '0');
    else
        digits.insert (wholeDigits, ".");

    return digits;
}

} // namespace tarnik
