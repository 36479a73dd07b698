#pragma once

#include "Gestures/Gestures.h"
#include "Planner/ArrangementVersion.h"
#include "Song/Song.h"

#include <vector>

/** Checks that every track is heard in an export wherever the arrangement view draws sound. All tracks of all versions have to
    be rendered for that, so versions are collected first and measured at once: each file is decoded only once, and all
    processors work. */
class WaveMeasure
{
public:
    /** The song must outlive this object. */
    explicit WaveMeasure (const Song& songToMeasure)
        : song (songToMeasure)
    {
    }

    /** Takes a version with its transitions. What the measure finds will be written into the member "wave_vs_audio" of the
        entry: the drawn points that are silent, each as the number of the track, ":" and the number of the point. */
    void add (const juce::var& entry, const tarnik::ArrangementVersion& version, tarnik::gestures::Gestures gestures);

    /** Takes the song as it arrived. */
    void addOriginal (const juce::var& entry);

    void measureWaveVsAudio();

private:
    struct Item
    {
        juce::var entry;
        tarnik::ArrangementVersion version;
        tarnik::gestures::Gestures gestures;
        std::vector<PeakEnvelope> pictures; ///< of the tracks, as they are drawn
        std::vector<juce::StringArray> silent; ///< drawn points of each track that aren't heard
    };

    const Song& song;
    std::vector<Item> items;
};
