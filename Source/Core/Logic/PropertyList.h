#pragma once

#include <string>
#include <variant>
#include <vector>

namespace tarnik
{

struct PropertyEntry;

/** A value of a property list, the form in which programs for macOS keep their settings. */
struct PropertyValue
{
    using Array = std::vector<PropertyValue>;
    using Dictionary = std::vector<PropertyEntry>;

    std::variant<bool, int, double, std::string, Array, Dictionary> value; ///< integers count from 0, texts are ASCII
};

struct PropertyEntry
{
    std::string key;
    PropertyValue value;
};

/** The bytes of a property list in its binary form. It can hold some 200 values. */
std::string writePropertyList (const PropertyValue& root);

} // namespace tarnik
