#include "Gestures/Rolls.h"

#include "Gestures/GestureMeasurements.h"
#include "Gestures/GestureNotes.h"

#include <algorithm>
#include <cmath>

namespace tarnik::gestures
{

static constexpr auto pieceBars = 0.125;

static double meanAudibleLevel (std::span<const float> barLevels)
{
    auto sum = 0.0;
    auto bars = 0;

    for (const auto level : barLevels)
        if (level > 0)
        {
            sum += level;
            ++bars;
        }

    return bars == 0 ? 0 : sum / bars;
}

std::optional<RollSnippet>
    findRollSnippet (const GesturePlanInput& input, CutSource source, std::vector<SnippetCandidate>& search)
{
    std::optional<RollSnippet> best;
    auto bestScore = 0.0;

    for (const auto number : collectRoleTracks (input.tracks, source))
    {
        if (number >= input.lanes.size())
            continue;

        const auto& track = input.tracks[number];

        if (best && (track.role != input.tracks[best->track].role || track.isFill != input.tracks[best->track].isFill))
            break;

        const auto attack = findAttack (track, input);
        search.push_back (
            { number, attack.has_value(), attack ? attack->score : 0, meanAudibleLevel (track.barLevels) });

        if (attack && (! best || attack->score > bestScore * 1.001))
        {
            best = RollSnippet { number, attack->position };
            bestScore = attack->score;
        }
    }

    for (auto& candidate : search)
        candidate.chosen = best && candidate.track == best->track;

    return best;
}

//======================================================================================================================
/** How loud the roll has to be. All gains stay 0 when the mix or the snippet is silent. */
static RollLevel measureRoll (const GesturePlanInput& input, const RollSnippet& snippet, int dropBar, int pieces)
{
    const auto start = dropBar - pieces * pieceBars;
    RollLevel level { .drop_bar = dropBar };
    level.mix_rms = versionBarRms (input, static_cast<int> (std::floor (start)), dropBar - 1);
    level.snippet_rms = trackSpanRms (input.tracks[snippet.track], input, snippet.source, pieceBars);

    if (level.mix_rms <= 0 || level.snippet_rms <= 0)
        return level;

    const auto twoDecibelsLess = 0.7943282347242815;
    const auto wanted = twoDecibelsLess * level.mix_rms / (rampRms (pieces) * level.snippet_rms);
    const auto largest = rollHeadroom (input, start, pieces, snippet.track, snippet.source);

    level.gain_from = std::min (wanted, largest);
    level.gain_to = 2 * level.gain_from;
    level.capped = wanted > largest;
    return level;
}

void placeRoll (const GesturePlanInput& input,
                const GestureSwitches& switches,
                const std::optional<RollSnippet>& snippet,
                int dropBar,
                int barsBefore,
                Gestures& gestures)
{
    const auto note = [&] (const std::string& text) { addNote (gestures.notes, dropBar, text); };

    if (gestures.snippetSearch.empty())
    {
        note ("no roll, no " + renderMessageNode (nameOf (switches.cutFrom)) + " to cut from");
        return;
    }

    if (! snippet)
    {
        note ("no roll, no attack found in the snippet track");
        return;
    }

    // The first half bar of the section stays free.
    const auto room = std::max (0, static_cast<int> ((barsBefore - 0.5) / pieceBars));
    const auto wanted = std::max (1, switches.rollPieces);
    const auto pieces = std::min (room, wanted);
    const auto onlyBars = ", only " + std::to_string (barsBefore) + " bars before it";

    if (room < std::min (wanted, 4))
    {
        note ("no roll" + onlyBars);
        return;
    }

    if (pieces < wanted)
        note ("roll shortened to " + std::to_string (pieces) + " pieces" + onlyBars);

    const auto level = measureRoll (input, *snippet, dropBar, pieces);
    gestures.rollLevels.push_back (level);

    if (level.gain_from <= 0)
    {
        note (std::string ("no roll, nothing to set the level against (") + (level.mix_rms > 0 ? "snippet" : "mix")
              + " is silent)");
        return;
    }

    for (auto piece = 0; piece < pieces; ++piece)
        gestures.pieces.push_back ({ snippet->track,
                                     dropBar - (pieces - piece) * pieceBars,
                                     snippet->source,
                                     pieceBars,
                                     static_cast<float> (level.gain_from * rampGain (piece, pieces)) });
}

} // namespace tarnik::gestures
