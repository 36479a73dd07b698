#pragma once

#include "Kit/ViewRecords.h"

/** The sections of a finished mix. They follow each other without gaps from bar 1 to the end of the song, and each is at
    least four bars long; a song too short for that has none. Splits go to phrases, that is to bars 1, 5, 9. */
class SongSections
{
public:
    using Section = QvxSectionRows::Section;

    static constexpr int shortest = 4; ///< bars in a section, and in a phrase

    /** Sections that don't fit into the song are dropped. */
    void setBarCount (int newBarCount);
    int getBarCount() const { return barCount; }

    /** Takes sections in any order, and moves or drops those that are too close. */
    void set (std::vector<Section> newSections);
    const std::vector<Section>& get() const { return sections; }

    int getNumSections() const { return static_cast<int> (sections.size()); }
    const Section& operator[] (int index) const { return sections[static_cast<size_t> (index)]; }

    /** The section that starts at a bar, or -1. */
    int startingAt (int bar) const;

    /** The sections as the ruler shows them. */
    std::vector<RulerSection> forRuler() const;

    /** Where a section would be split by a click on a bar; 0 when it is too short. */
    int splitBarFor (int index, int bar) const;

    // What the user can do. Whatever isn't possible does nothing and returns false.
    bool splitSection (int index, int bar); ///< both parts keep the name
    bool mergeSection (int index);
    bool renameSection (int index, const juce::String& word, const juce::String& key);
    void moveStart (int index, int bar);

private:
    int endOf (int index) const; ///< the first bar behind a section
    void normaliseSections();

    int barCount = 0;
    std::vector<Section> sections;
};
