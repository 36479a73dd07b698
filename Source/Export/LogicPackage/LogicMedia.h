#pragma once

#include "Basics/CancelFlag.h"

#include <JuceHeader.h>

/** An audio file that a Logic project plays. */
struct LogicMediaFile
{
    juce::File file; ///< the user's own file, also once there is a copy in the project
    juce::String fileName; ///< name with extension, in the project once it is there; empty when the file is of no use
    juce::String container; ///< "WAV", "AIFF" or "CAF"; the extension with its dot when Logic can't play it
    juce::int64 byteSize = 0;
    juce::int64 length = 0; ///< in samples
    double sampleRate = 0;
    int channels = 0;
    int bits = 0; ///< per sample
};

/** Reads the facts of an audio file. Returns false when it can't be played. */
bool probeLogicMedia (const juce::File& file, LogicMediaFile& media);

/** The sample rate of a project that plays these files: 44100 or 48000. */
int chooseProjectSampleRate (const std::vector<LogicMediaFile>& files);

/** Whether a project can't play a copy of the file as it is. */
bool needsLogicConversion (const LogicMediaFile& media, int projectRate);

/** Puts files into a project's folder for audio, copied or converted, under names that differ on every system. A file for
    which that fails, or is cancelled, leaves nothing behind and gets a record without a name. */
std::vector<LogicMediaFile> prepareLogicMedia (const std::vector<LogicMediaFile>& sources,
                                               const juce::File& folder,
                                               int projectRate,
                                               const CancelFlag& cancel);
