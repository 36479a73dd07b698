#pragma once

#include <JuceHeader.h>
#include <vector>

/** An arrangement of loops that was saved by Loopcloud, reduced to what can be rendered. All places and lengths on its
    tracks are in beats. */
struct QvxLcSession
{
    /** A loop that the session uses. Its audio lies in the user's loop folder. */
    struct Source
    {
        juce::String uuid;
        juce::String name; ///< its file name as the service knows it
        juce::String hash; ///< SHA-256 of the file as 64 lower-case digits; all 0 when it isn't known
        double bpm = 0; ///< its own tempo; 0 when it isn't known
    };

    /** A place on a track where a loop plays. */
    struct Region
    {
        juce::String sourceUuid; ///< the loop that it plays
        double length = 0;
        double startOffset = 0; ///< where in the loop playback begins, in beats of the loop
        double playbackPosition = 0; ///< where the region begins on the track
        double volume = 1; ///< a factor
        double fadeInSeconds = 0;
        double fadeOutSeconds = 0;
        bool muted = false;
    };

    /** A track repeats everything between its loop markers to the end of the session. */
    struct Track
    {
        juce::String name; ///< that of the last loop on it; empty when the session doesn't know any of them
        std::vector<Region> regions;
        double loopStart = 0;
        double loopEnd = 0;
        double loopOffset = 0; ///< not rendered
        double transpose = 0; ///< in semitones
        double volumeDb = 0;
        double tempoMultiplier = 1;
        bool muted = false;
        bool effectsActive = false; ///< effects are not rendered
    };

    double tempo = 0; ///< in beats per minute
    juce::String key;
    juce::File file;
    std::vector<Track> tracks;
    std::vector<Source> sources; ///< only those that a track uses
    juce::StringArray warnings; ///< what will sound different from Loopcloud
    juce::String error; ///< why the session can't be used; then all else is empty
};

QvxLcSession openLoopcloudSession (const juce::File& file);

/** @param file where the text comes from */
QvxLcSession readLoopcloudSession (const juce::String& text, const juce::File& file);

/** Appends the loops that an element of the session, or anything inside it, tells of. */
void readLoopcloudSources (const juce::XmlElement& element, std::vector<QvxLcSession::Source>& sources);

/** Appends the tracks of an element that have something to play. */
void readLoopcloudTracks (const juce::XmlElement& element, std::vector<QvxLcSession::Track>& tracks);

/** Tells whether the element holds an effect that is not muted. */
bool readLoopcloudMuteFlag (const juce::XmlElement& element);

/** The file name in a loop's name, which can also hold folders. */
juce::String loopFileName (const juce::String& name);
