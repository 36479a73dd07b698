#pragma once

#include "Kit/ViewRecords.h"
#include "Song/Song.h"

class QvxMainView;

/** The sections of a finished mix as the user has split, named and moved them. They lie at moments of the sound: after a
    correction of tempo or bar one other bars begin there. */
class MixSections
{
public:
    MixSections (const Song& song, QvxMainView& view);

    /** Takes the sections that a session has stored for a song; nothing for one whose sections weren't edited. */
    void startSong (const juce::var& stored);
    juce::var toJson() const;

    /** Shows them in the section editor, or those that were measured. */
    void show() const;

    /** Takes back the last edit. Returns false when there is none. */
    bool undo();

private:
    struct Section
    {
        double seconds; ///< where it begins
        juce::String word, key;
        bool nameChosen;

        bool operator== (const Section&) const = default;
    };

    using Edited = std::optional<std::vector<Section>>; ///< nothing before the first edit

    void takeEdit();
    std::vector<QvxSectionRows::Section> onPresentBars() const;
    std::vector<Section> atMoments (const std::vector<QvxSectionRows::Section>& rows) const;

    const Song& song;
    QvxMainView& view;
    Edited sections;
    std::vector<Edited> earlier; ///< the last one comes back first
};
