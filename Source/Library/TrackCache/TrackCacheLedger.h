#pragma once

#include <JuceHeader.h>

namespace QvxTrackCache
{
/** Knows the size and the age of every entry of the track cache. Belongs to the message thread. */
class Ledger
{
public:
    virtual ~Ledger() = default;

    /** Recorded size of all entries together. */
    virtual juce::int64 totalBytes() = 0;

    /** Fingerprints and recorded sizes of at most `count` entries, the least recently used first. */
    virtual std::vector<std::pair<juce::String, juce::int64>> oldest (int count) = 0;

    /** Forgets an entry. */
    virtual bool remove (const juce::String& fingerprint) = 0;
};
} // namespace QvxTrackCache
