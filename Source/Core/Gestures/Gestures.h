#pragma once

#include "Words/MessageNode.h"

#include <cstdint>
#include <string>
#include <vector>

/** Track numbers are those of the version's lanes. Positions are in bars counted from 1 and may have a fraction. */
namespace tarnik::gestures
{

/** One of the short repeated snippets that lead into a drop. */
struct RollPiece
{
    std::uint64_t track = 0; ///< track that it is cut from
    double at = 0; ///< where it starts in the version
    double source = 0; ///< where the snippet starts in the material
    double length = 0.125; ///< in bars
    float gain = 1; ///< 1 = unchanged
};

/** How a filter sweep acts on one track. */
struct SweepLane
{
    std::uint64_t track = 0;
    double peak = 0; ///< where in the sweep the filter is deepest, 0.1..0.85
    double depth = 0; ///< how far it goes there, 0..1
    bool on = true; ///< the user may switch it off
};

/** A filter that closes and opens again before a drop. */
struct FilterSweep
{
    double at = 0; ///< first bar
    double length = 0; ///< in bars
    int kind = 0; ///< 1 low-pass, 0 high-pass
    double start_hz = 0; ///< cutoff at full depth
    double low_share = 0; ///< share of low frequencies in the drop, which decided the kind
    std::vector<SweepLane> lanes; ///< the tracks that it acts on
};

/** A sound of the drop that swells up backwards before it. */
struct ReverseSwell
{
    std::uint64_t track = 0; ///< track that it is made from
    int dropBar = 0; ///< first bar of the drop
    double source = 0; ///< where the sound starts in the material
    double length = 0; ///< length of that sound in bars, at most one beat
    double at = 0; ///< where the finished clip ends in the version
    double clipBars = 1; ///< length of the finished clip in bars
};

/** A track in the search for the snippet of the rolls. */
struct SnippetCandidate
{
    std::uint64_t track = 0;
    bool attack = false; ///< it has a clear attack
    double value = 0; ///< how clear
    double mean_rms = 0; ///< mean level of its audible bars
    bool chosen = false; ///< the rolls are cut from it
};

/** How loud a roll was set. */
struct RollLevel
{
    int drop_bar = 0; ///< first bar of the drop
    double mix_rms = 0; ///< level of the version under the roll
    double snippet_rms = 0; ///< level of the snippet
    double gain_from = 0; ///< gain of the first piece
    double gain_to = 0; ///< gain that the roll rises to
    bool capped = false; ///< the gain was lowered to keep the sum from clipping
};

/** The transitions of one version. All lists empty: there are none. */
struct Gestures
{
    std::vector<RollPiece> pieces; ///< the rolls, piece by piece
    std::vector<FilterSweep> sweeps;
    std::vector<ReverseSwell> swells;
    std::vector<SnippetCandidate> snippetSearch; ///< how the snippet was chosen
    std::vector<RollLevel> rollLevels; ///< how loud each roll was set
    std::vector<std::string> notes; ///< what couldn't be placed or had to be shortened
    std::vector<MessageNode> missingSwells; ///< those notes that say why a drop has no swell, as they are translated
};

} // namespace tarnik::gestures
