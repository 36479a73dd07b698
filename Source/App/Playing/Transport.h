#pragma once

#include "Playing/PreviewMix.h"

/** Starts and stops the player, and keeps a wish to play until there is something to play. */
class Transport
{
public:
    enum class Mode
    {
        stopped,
        gridListen, ///< the bars of the grid check
        playAll, ///< all tracks, for the check of their roles
        play, ///< the arrangement
        sections ///< the section editor of a finished mix
    };

    Transport (Services& services, Song& song, QvxMainView& view, AudioOutput& output, PreviewMix& mix);

    Mode getMode() const { return mode; }
    bool isPlaying() const { return output.player.isPlaying(); }

    void togglePlay (bool shouldPlay); ///< the arrangement
    void playFromStart(); ///< all tracks
    void playFromCursor(); ///< the section editor
    void playBarRange (double fromBar, double toBar);
    void playGridBars();
    void stop();

    void seekToBar (double bar);
    void goToStart();

    /** Plays what the user asked for before this mix was there. */
    void carryOutPlaybackWish (std::uint64_t generation);
    void dropPlaybackWish();

    void restoreSettings(); ///< volume and metronome of the last time
    void setVolumeDb (double decibels);
    void setClickEnabled (bool isOn); ///< the user's metronome
    void setPlaybackClick (bool isOn); ///< that of the grid check
    void refreshClick(); ///< after a change of the tempo
    bool isClickEnabled() const { return userClick; }

    /** Moves playheads and meters and stops at the end of a range; called at every tick. */
    void showPlayback();

private:
    struct Wish;

    Services& services;
    Song& song;
    QvxMainView& view;
    AudioOutput& output;
    PreviewMix& mix;

    Mode mode = Mode::stopped;
    double stopSeconds = -1; ///< where a range ends; negative for none
    bool userClick = false;
    bool playbackClick = false;
};
