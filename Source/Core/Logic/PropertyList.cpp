#include "Logic/PropertyList.h"

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>

namespace tarnik
{

static std::string bigEndian (std::uint64_t value, int size)
{
    std::string bytes;

    for (int shift = 8 * (size - 1); shift >= 0; shift -= 8)
        bytes += static_cast<char> (value >> shift);

    return bytes;
}

static int byteCount (std::uint64_t value) { return value <= 0xff ? 1 : value <= 0xffff ? 2 : 4; }

static std::string encodeInteger (std::uint64_t value)
{
    const auto size = byteCount (value);
    return static_cast<char> (0x10 | std::countr_zero (static_cast<unsigned> (size))) + bigEndian (value, size);
}

/** What tells the kind of a value and how many parts it has. */
static std::string encodeStart (int kind, std::size_t count)
{
    if (count < 15)
        return { static_cast<char> (kind << 4 | static_cast<int> (count)) };

    return static_cast<char> (kind << 4 | 15) + encodeInteger (count);
}

namespace
{
/** Collects the values of a list, each of which refers to its parts by their numbers. */
class PropertyListWriter
{
public:
    /** Returns the number of the value. */
    std::size_t add (const PropertyValue& value)
    {
        return std::visit ([this] (const auto& content) { return addContent (content); }, value.value);
    }

    std::string finish (std::size_t root) const;

private:
    std::size_t addContent (bool content) { return addOnce ({ static_cast<char> (content ? 9 : 8) }); }
    std::size_t addContent (int content) { return addOnce (encodeInteger (static_cast<std::uint64_t> (content))); }
    std::size_t addContent (const std::string& content) { return addOnce (encodeStart (5, content.size()) + content); }
    std::size_t addContent (double content)
    {
        return addOnce (static_cast<char> (0x23) + bigEndian (std::bit_cast<std::uint64_t> (content), 8));
    }

    std::size_t addContent (const PropertyValue::Array& content);
    std::size_t addContent (const PropertyValue::Dictionary& content);
    std::size_t addOnce (const std::string& object);

    std::vector<std::string> objects;
};
} // namespace

std::size_t PropertyListWriter::addOnce (const std::string& object)
{
    const auto same = std::find (objects.begin(), objects.end(), object);
    const auto number = static_cast<std::size_t> (same - objects.begin());

    if (same == objects.end())
        objects.push_back (object);

    return number;
}

std::size_t PropertyListWriter::addContent (const PropertyValue::Array& content)
{
    const auto number = objects.size();
    objects.emplace_back();
    auto object = encodeStart (10, content.size());

    for (const auto& value : content)
        object += static_cast<char> (add (value));

    objects[number] = object;
    return number;
}

std::size_t PropertyListWriter::addContent (const PropertyValue::Dictionary& content)
{
    const auto number = objects.size();
    objects.emplace_back();
    auto object = encodeStart (13, content.size());

    for (const auto& entry : content)
        object += static_cast<char> (addContent (entry.key));

    for (const auto& entry : content)
        object += static_cast<char> (add (entry.value));

    objects[number] = object;
    return number;
}

std::string PropertyListWriter::finish (std::size_t root) const
{
    std::string bytes = "bplist00";
    std::vector<std::size_t> places;

    for (const auto& object : objects)
    {
        places.push_back (bytes.size());
        bytes += object;
    }

    const auto tablePlace = bytes.size();
    const auto placeSize = byteCount (tablePlace);

    for (const auto place : places)
        bytes += bigEndian (place, placeSize);

    return bytes + bigEndian (static_cast<std::uint64_t> (placeSize), 7) + bigEndian (1, 1)
           + bigEndian (objects.size(), 8) + bigEndian (root, 8) + bigEndian (tablePlace, 8);
}

std::string writePropertyList (const PropertyValue& root)
{
    PropertyListWriter writer;
    const auto number = writer.add (root);
    return writer.finish (number);
}

} // namespace tarnik
