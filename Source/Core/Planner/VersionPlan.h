#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace tarnik
{

/** How many tracks can be heard in a section. */
struct SectionStemCount
{
    std::string key; ///< section key
    std::uint64_t count = 0; ///< tracks that play in at least one of its bars
};

/** A clip that plays material from another place. */
struct MovedClipRow
{
    std::string trackName; ///< display name
    int sourceStart = 0; ///< bar of the material that it starts with
    int fromBar = 0; ///< first bar in the version
    int bars = 0; ///< length
};

/** A clip that plays louder than its material. */
struct BoostedClipRow
{
    std::string trackName; ///< display name
    double decibels = 0; ///< how much louder, rounded to one decimal
    int fromBar = 0; ///< first bar in the version
    int bars = 0; ///< length
};

/** The explanation of a version. */
struct VersionPlan
{
    std::string kindText; ///< loops or not, and whether the genre was guessed
    std::string templateName; ///< template behind the sections
    std::string templateKey; ///< its key
    bool templateFixed = false; ///< it was chosen by hand
    std::string tempoText; ///< why the tempo led to it; empty when it was chosen by hand
    double tempo = 0; ///< in BPM
    double offsetSeconds = 0; ///< time of the first downbeat
    int sourceBars = 0; ///< bars of the material
    std::uint64_t trackCount = 0; ///< active tracks
    std::uint64_t inactiveTracks = 0;
    std::uint64_t analysisTrackCount = 0; ///< all tracks
    int bars = 0; ///< length of the version
    std::uint64_t sectionCount = 0; ///< sections of the version
    std::vector<SectionStemCount> sectionStems; ///< tracks heard in each section
    int breakdownStart = 0; ///< first bar of the built breakdown; 0 without one
    int outroStart = 0; ///< first bar of the outro; 0 without one
    std::vector<std::string> breakdownTracks; ///< names of the tracks that carry the built breakdown
    std::vector<MovedClipRow> movedRows; ///< clips from another place
    std::vector<BoostedClipRow> boostRows; ///< clips made louder
    std::string workOrder; ///< whether all rules ran or only those that findings asked for
    std::string versionText; ///< the seed in words
    std::vector<std::string> warnings; ///< titles of the notes that warn
};

} // namespace tarnik
