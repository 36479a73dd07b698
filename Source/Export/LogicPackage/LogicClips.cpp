/*
 * Picks the clips of a plan that go into a Logic project and numbers their tracks.
 */
#include "LogicPackage/LogicClips.h"

#include "Basics/Placeholders.h"

/** What a Logic project can't play of a clip; empty when it can play all. */
static juce::String obstacleIn (const QvxExportPlan::Clip& clip)
{
    // The tail comes first, so a tail with a changed level gets one warning, not two.
    if (clip.tail)
        return "Tail bar left out of the Logic project: TRACK, bar BAR";

    return clip.changesLevel() ? "Clip with a changed level left out of the Logic project: TRACK, bar BAR" : "";
}

std::vector<LogicClip> filterLogicClips (const QvxExportPlan& plan, juce::StringArray& warnings)
{
    std::vector<LogicClip> kept;
    for (const auto& clip : plan.clips)
    {
        // A clip on a track outside the plan is dropped without a warning, which would need the
        // track's name.
        if (! juce::isPositiveAndBelow (clip.track, plan.tracks.size()))
            continue;

        const auto& track = plan.tracks[static_cast<size_t> (clip.track)].name;
        const auto path = plan.sourceOf (clip).path;
        if (const auto obstacle = obstacleIn (clip); obstacle.isNotEmpty())
            warnings.add (
                fillPlaceholders (obstacle,
                                  { { "BAR", juce::String (juce::roundToInt (clip.startBar)) }, { "TRACK", track } }));
        else if (path.isNotEmpty())
            kept.push_back ({ clip, juce::File (path) });
    }
    return kept;
}

std::map<int, int> assignTrackSlots (const std::vector<LogicClip>& clips)
{
    // The map sorts the tracks, so clips may come in any order: tracks 5, 0 and 3 get 3, 1 and 2.
    std::map<int, int> slots;
    for (const auto& kept : clips)
        slots[kept.clip.track] = 0;

    int last = 0;
    for (auto& [track, slot] : slots)
        slot = ++last;
    return slots;
}
