#pragma once

#include <JuceHeader.h>

/** A cache entry's folder under a name of its own, for as long as the entry isn't whole.

    Whoever writes an entry makes one of these first, creates and fills `folder`, checks the files and publishes it.
    Sweeping and clearing the cache leave the folder alone while this object lives. What a killed program left behind goes
    with the next clearing, or with a sweep after a day. Any thread may use it.
*/
class UnfinishedEntry
{
public:
    explicit UnfinishedEntry (const juce::File& entryFolder);

    /** Deletes the folder if it wasn't published. */
    ~UnfinishedEntry();

    /** Gives the folder the entry's name in one step. Returns false when that isn't possible, as when another load was
        faster. */
    bool publish();

    /** The way back: takes a whole entry out of sight in one step. */
    bool withdraw();

    /** Tells whether a folder has the name of an entry that isn't whole. */
    static bool isNameOf (const juce::File& folder);

    /** Tells whether this program is at work in a folder. */
    static bool isInUse (const juce::File& folder);

    const juce::File folder; ///< not created yet

private:
    const juce::File entryFolder;

    JUCE_DECLARE_NON_COPYABLE (UnfinishedEntry)
};
