#include "Basics/FileNamesInJson.h"

#include "Basics/NestingLimit.h"

/** Bytes that are no text are stored as letters that no alphabet uses: these are the last 256 that there are. */
static constexpr juce::juce_wchar firstByteLetter = 0x10ff00;

static constexpr juce::juce_wchar unreadable = 0xfffd; ///< what JUCE reads in their place

static juce::String withLettersForBytes (const juce::String& text)
{
    juce::String letters;

    for (auto place = text.getCharPointer(); ! place.isEmpty();)
    {
        const auto* byte = place.getAddress();
        const auto letter = place.getAndAdvance();

        if (letter != unreadable)
            letters << juce::String::charToString (letter);
        else
            for (; byte != place.getAddress(); ++byte)
                letters << juce::String::charToString (firstByteLetter + static_cast<juce::uint8> (*byte));
    }

    return letters;
}

static juce::String withBytesForLetters (const juce::String& text)
{
    std::string bytes;

    for (auto place = text.getCharPointer(); ! place.isEmpty();)
    {
        const auto* start = place.getAddress();
        const auto letter = place.getAndAdvance();

        if (letter >= firstByteLetter)
            bytes += static_cast<char> (letter - firstByteLetter);
        else
            bytes.append (start, static_cast<std::size_t> (place.getAddress() - start));
    }

    return juce::String::fromUTF8 (bytes.c_str());
}

juce::String jsonWithFileNames (const juce::var& json)
{
    const auto text = juce::JSON::toString (json, true);
    return text.containsChar (unreadable) ? juce::JSON::toString (withEachText (json, withLettersForBytes), true)
                                          : text;
}

juce::var parseJsonWithFileNames (const juce::String& text)
{
    const auto json = parseJsonWithinLimit (text);
    const auto hasBytes = std::strstr (text.toRawUTF8(), "\xf4\x8f") != nullptr; // their letters begin so
    return hasBytes ? withEachText (json, withBytesForLetters) : json;
}

juce::var withEachText (const juce::var& json, const std::function<juce::String (const juce::String&)>& change)
{
    if (json.isString())
        return change (json.toString());

    if (const auto* const values = json.getArray())
    {
        juce::Array<juce::var> copies;
        for (const auto& value : *values)
            copies.add (withEachText (value, change));
        return copies;
    }

    if (const auto* const object = json.getDynamicObject())
    {
        auto* const copy = new juce::DynamicObject();
        for (const auto& [key, value] : object->getProperties())
            copy->setProperty (change (key.toString()), withEachText (value, change));
        return copy;
    }

    return json;
}
