#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

/** Little-endian numbers in the bytes of a Logic project. Where they stand is told by the file itself, which may be
    damaged: reading past the end gives 0, and writing there changes nothing.
*/
namespace tarnik
{

/** Whether so many bytes follow a place. */
inline bool holdsBytes (std::string_view bytes, std::size_t at, std::size_t count)
{
    return at <= bytes.size() && count <= bytes.size() - at;
}

template <typename Number>
Number readNumber (std::string_view bytes, std::size_t at)
{
    Number value = 0;

    if (holdsBytes (bytes, at, sizeof (Number)))
        for (std::size_t i = 0; i < sizeof (Number); ++i)
            value =
                static_cast<Number> (value | static_cast<Number> (static_cast<std::uint8_t> (bytes[at + i])) << 8 * i);

    return value;
}

template <typename Number>
void writeNumber (std::string& bytes, std::size_t at, Number value)
{
    if (holdsBytes (bytes, at, sizeof (Number)))
        for (std::size_t i = 0; i < sizeof (Number); ++i)
            bytes[at + i] = static_cast<char> (value >> 8 * i);
}

inline std::uint8_t read8 (std::string_view bytes, std::size_t at) { return readNumber<std::uint8_t> (bytes, at); }
inline std::uint16_t read16 (std::string_view bytes, std::size_t at) { return readNumber<std::uint16_t> (bytes, at); }
inline std::uint32_t read32 (std::string_view bytes, std::size_t at) { return readNumber<std::uint32_t> (bytes, at); }
inline std::uint64_t read64 (std::string_view bytes, std::size_t at) { return readNumber<std::uint64_t> (bytes, at); }

/** These keep the lowest bits of a value that is too large. */
inline void write8 (std::string& bytes, std::size_t at, std::uint64_t value)
{
    writeNumber (bytes, at, static_cast<std::uint8_t> (value));
}

inline void write16 (std::string& bytes, std::size_t at, std::uint64_t value)
{
    writeNumber (bytes, at, static_cast<std::uint16_t> (value));
}

inline void write32 (std::string& bytes, std::size_t at, std::uint64_t value)
{
    writeNumber (bytes, at, static_cast<std::uint32_t> (value));
}

inline void write64 (std::string& bytes, std::size_t at, std::uint64_t value) { writeNumber (bytes, at, value); }

/** Replaces as many bytes as `text` has, or none when they aren't all there. */
inline void writeText (std::string& bytes, std::size_t at, std::string_view text)
{
    if (holdsBytes (bytes, at, text.size()))
        bytes.replace (at, text.size(), text);
}

/** How many bytes a name takes whose 16-bit length stands at a place: one of odd length is followed by a zero byte. */
inline std::size_t paddedNameLength (std::string_view bytes, std::size_t at)
{
    const std::size_t length = read16 (bytes, at);
    return length + length % 2;
}

/** A name as it is stored: its 16-bit length, its bytes, and a zero byte when their number is odd. */
inline std::string nameField (std::string_view name)
{
    std::string field (2, '\0');
    write16 (field, 0, name.size());
    field += name;
    field.append (name.size() % 2, '\0');
    return field;
}

} // namespace tarnik
