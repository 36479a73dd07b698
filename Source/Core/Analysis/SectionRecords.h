#pragma once

#include <array>
#include <string>
#include <vector>

namespace tarnik::sections
{

/** The sound of one bar, over all active tracks.

    Role levels are in the order kick, drums, perc, bass, harm, vocal, fx.
*/
struct FeatureRecord
{
    int bar = 0; ///< counted from 1
    std::vector<double> levels; ///< level of each active track
    int activeTracks = 0; ///< active tracks that can be heard in this bar
    double level = 0; ///< weighted mean level
    double lowShare = 0; ///< mean share of low frequencies, weighted by level
    double brightness = 0; ///< mean brightness, weighted by level
    double attack = 0; ///< mean attack
    double kickAttack = 0; ///< mean attack of the kick tracks
    std::array<double, 7> roleLevels {}; ///< mean level of the tracks of each role
    double kickLevel = 0; ///< role level of the kick
    double bassLevel = 0; ///< role level of the bass
    double levelNorm = 0; ///< level scaled to 0..1 over the piece
    double lowShareNorm = 0; ///< lowShare scaled likewise
    double brightnessNorm = 0; ///< brightness scaled likewise
    double attackNorm = 0; ///< attack scaled likewise
    double kickAttackNorm = 0; ///< kickAttack scaled likewise
    std::vector<double> vector; ///< all that the search for boundaries compares, equally long for every bar
};

/** A phrase start at which the sound changes. */
struct BoundaryRecord
{
    int bar = 0; ///< the phrase start
    int peakBar = 0; ///< bar of the strongest change nearby
    int shift = 0; ///< bars between the two
    double novelty2 = 0; ///< largest change nearby, seen through a window of 2 bars
    double novelty4 = 0; ///< the same with 4 bars
    double novelty8 = 0; ///< the same with 8 bars
};

/** A scored start of a section. */
struct BoundaryCandidate
{
    int bar = 0; ///< first bar of the section
    double score = 0; ///< how much speaks for the boundary
    double novelty2 = 0; ///< change seen through a window of 2 bars
    double novelty4 = 0; ///< the same with 4 bars
    double novelty8 = 0; ///< the same with 8 bars
    double gap = 0; ///< distance of its strength from the next stronger boundary's
    bool segmentAgrees = false; ///< the segmentation of the whole piece has a start nearby
    int changedTracks = 0; ///< active tracks that enter or leave
    double kickLevelChange = 0;
    double bassLevelChange = 0;
    double attackChange = 0; ///< change of attackNorm
    double lowShareChange = 0; ///< change of lowShareNorm
    int shift = 0; ///< bars between the phrase start and the strongest change
};

/** Means over the bars of one section. */
struct SectionFeatures
{
    double energy = 0; ///< levelNorm
    double lowShare = 0; ///< lowShareNorm
    double brightnessRise = 0; ///< brightnessNorm of the last third of the bars minus that of the first
    double kickAttack = 0; ///< kickAttackNorm
    double kickLevel = 0;
    std::array<double, 7> roleLevels {};
};

/** One detected section with its label and how sure that is. Fields ending in Norm are scaled over all sections. */
struct SectionRecord
{
    int startBar = 0; ///< first bar, counted from 1
    int endBar = 0; ///< last bar, inclusive
    SectionFeatures features; ///< its sound
    std::array<double, 9> evidence {}; ///< how well it suits each label, in the order of the vocabulary
    double energyNorm = 0;
    double lowShareNorm = 0;
    double kickLevelNorm = 0;
    double kickAttackNorm = 0;
    double riseNorm = 0; ///< rise of brightness
    double melodicNorm = 0; ///< level of harmony and vocals
    std::string label; ///< display word; empty when no labelling was found
    double confidence = 1; ///< how much worse the labelling gets when this section takes another label, 0..1
    double bestScore = 0; ///< score of the whole chosen labelling
    double alternativeScore = 0; ///< best score with another label here; -infinity when there is none
    bool repeatsPrevious = false; ///< the section before has the same label; the three fields below belong to that
    double distanceToPrevious = 0; ///< how far its sound lies from the section before
    double medianDistance = 0; ///< usual distance between neighbours in this piece
    bool similarToPrevious = false; ///< the distance isn't above the usual one
};

} // namespace tarnik::sections
