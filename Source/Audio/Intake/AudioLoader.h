#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Basics/CancelFlag.h"

#include <JuceHeader.h>

/** Turns audio files into the mono tracks that the analysis works on. */
namespace QvxAudioLoader
{
enum class Mode
{
    Stems = 0, ///< every file is a track
    FullMix = 1 ///< one file, a finished mix that the analysis hears as several bands
};

/** The file that a track comes from. */
struct SourceInfo
{
    juce::String path;
    double sampleRate = 0;
    int channels = 0;
    double seconds = 0;
};

struct Result
{
    std::vector<tarnik::AnalysisTrack> tracks; ///< in the order of the files
    bool cancelled = false; ///< then there are no tracks and no error
    std::vector<SourceInfo> sources; ///< one a track
    std::vector<tarnik::AnalysisTrack> analysisTracks; ///< the bands of a finished mix; empty for stems
    std::vector<int> analysisSource; ///< position in `sources` for each of the bands
    juce::String error; ///< why nothing useful came out; then there are no tracks
    juce::StringArray skipped; ///< one reason for each file that could not be decoded
};

/** Hears how many files are done, of how many, and the name of the latest. It is called from several threads at once. */
using Progress = std::function<void (int done, int total, const juce::String& fileName)>;

/** Decodes files, several at a time, and reports every failure in its result.
    @param threads 0 for the usual number
*/
Result run (const juce::StringArray& files, const Progress& progress, int threads, const CancelFlag& cancel, Mode mode);

/** Adds the bands of a finished mix and checks that every one of them has a source. Otherwise, or when it is cancelled, the
    result is emptied and tells why. */
bool checkConsistency (Result& result, Mode mode, const CancelFlag& cancel = {});
} // namespace QvxAudioLoader
