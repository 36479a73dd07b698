#pragma once

#include <string>
#include <vector>

namespace tarnik
{

/** One decoded track as every part of the program sees it: its identity, its role and its mono signal. */
struct AnalysisTrack
{
    std::string key; ///< source name, "#" and track number; tells the tracks of one load apart
    std::string name; ///< display name
    std::string role; ///< "kick", "drums", "perc", "bass", "harm", "vocal", "fx", or "off" for an unused track
    std::string roleByName; ///< role that the name alone gives, also when the track is off because it is silent
    bool hasMark = false; ///< the name tells a main from a secondary track
    std::string mark; ///< "haupt", "neben" or empty
    std::string markWord; ///< word of the name that gave the mark
    bool roleMatched = false; ///< a word of the name gave the role, or the user set it; false when it is a mere default
    bool voiceInHarm = false; ///< a harmony track whose name holds the word "voice"
    bool sendEffect = false; ///< an "fx" track that returns a reverb, a delay or the like
    bool silent = false; ///< the peak lies below -60 dB
    double peak = 0; ///< largest sample of the source file, 1 = full scale
    std::vector<float> samples; ///< mono signal at 22050 Hz
};

} // namespace tarnik
