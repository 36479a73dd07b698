#pragma once

#include <JuceHeader.h>

// JSON values in a few words. Texts are UTF-8, or what JUCE makes of it.

/** An object with these members, in this order. */
inline juce::var jsonObject (std::initializer_list<std::pair<juce::Identifier, juce::var>> members = {})
{
    auto* const object = new juce::DynamicObject();

    for (const auto& [name, value] : members)
        object->setProperty (name, value);

    return object;
}

/** An array with what a function makes of each entry. */
template <typename Entries, typename Describe>
juce::var jsonArray (const Entries& entries, Describe&& describe)
{
    juce::Array<juce::var> array;

    for (const auto& entry : entries)
        array.add (describe (entry));

    return array;
}

/** Adds a member to an object, or changes it in its place. */
inline void setJson (const juce::var& object, const juce::Identifier& name, const juce::var& value)
{
    object.getDynamicObject()->setProperty (name, value);
}

inline juce::var jsonText (const std::string& text) { return juce::String::fromUTF8 (text.c_str()); }
