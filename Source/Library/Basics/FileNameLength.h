#pragma once

#include <JuceHeader.h>

/** Cuts off the end of a name that is too long. Linux allows names of 255 bytes, of which a Japanese letter takes three; this leaves
    room for bar numbers, extensions and the names of temporary files.
    @param rest what will follow the name, and has to stay whole
*/
inline juce::String shortenedFileName (juce::String name, const juce::String& rest = {})
{
    constexpr std::size_t mostBytes = 200;

    while (name.isNotEmpty() && name.getNumBytesAsUTF8() + rest.getNumBytesAsUTF8() > mostBytes)
        name = name.dropLastCharacters (1);

    return name;
}
