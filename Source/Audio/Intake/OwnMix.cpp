#include "Intake/OwnMix.h"

#include "Intake/AudioFileBytes.h"

bool isOwnMix (const juce::File& file)
{
    constexpr int bytesBeforeSound = 1024; // and more than that: the mark stands in the header

    AudioFileBytes bytes (file);
    std::array<char, bytesBeforeSound> start {};
    const auto count = bytes.isOpen() ? bytes.read (start.data(), bytesBeforeSound) : 0;
    return std::string_view (start.data(), static_cast<std::size_t> (std::max (count, 0))).find (ownMixMark)
           != std::string_view::npos;
}
