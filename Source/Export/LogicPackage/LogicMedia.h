#pragma once

#include "Basics/CancelFlag.h"
#include "Files/ExportFileNames.h"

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

/** The folder "Audio Files" of a project while it is being filled. */
struct LogicMediaFolder
{
    juce::File folder;
    int projectRate = 44100;
    std::vector<LogicMediaFile> placed; ///< the files in it
    UniqueNames names;
};

/** Puts a file into the folder, copied or converted, unless it is there already. Returns an empty record, and leaves no
    file behind, when that fails or is cancelled. */
LogicMediaFile prepareLogicMedia (const LogicMediaFile& source, LogicMediaFolder& target, const CancelFlag& cancel);
