#pragma once

#include "Preview/QvxPlayer.h"
#include "Shell/Services.h"

/** The output device and the player that it plays. Without a device everything works on, silently. */
class AudioOutput
{
public:
    explicit AudioOutput (Services& services);
    ~AudioOutput();

    /** Opens the device of the settings, or the system's. */
    void openDevice();

    QvxPlayer player;
    juce::AudioDeviceManager deviceManager;

private:
    Services& services;
    juce::AudioSourcePlayer sourcePlayer;
};
