#include "Planner/VocalSolo.h"

#include "Planner/Audibility.h"
#include "Words/NoteText.h"

namespace tarnik
{

/** Silences the vocals in a section and returns the names of those that played there. */
static std::vector<std::string>
    muteVocals (const std::vector<PlanTrack>& tracks, const FittedSection& section, std::vector<Lane>& lanes)
{
    std::vector<std::string> names;

    for (std::size_t i = 0; i < tracks.size(); ++i)
    {
        if (tracks[i].role != "vocal" || ! lanes[i].playsWithin (section.startBar, section.endBar))
            continue;

        lanes[i].silenceFrom (section.startBar, section.endBar);
        names.push_back (tracks[i].name);
    }

    return names;
}

static ProposalNote noteOnMutedVocals (const FittedSection& section, const std::vector<std::string>& names)
{
    const auto start = std::to_string (section.startBar);

    return makeNote (
        "good",
        names.size() == 1
            ? sentence ("1 vocal track is silent in the solo from bar {0}", section.startBar)
            : sentence ("{0} vocal tracks are silent in the solo from bar {1}", names.size(), section.startBar),
        "Bars " + start + " to " + std::to_string (section.endBar) + ". Muted: " + joinWithAnd (names) + ".");
}

static ProposalNote noteOnKeptVocals (const FittedSection& section, std::size_t count)
{
    const auto start = std::to_string (section.startBar);

    return makeNote ("warn",
                     sentence ("Vocals stay in the solo from bar {0}", section.startBar),
                     "Without them nothing would be audible between bar " + start + " and "
                         + std::to_string (section.endBar) + ". "
                         + countText (count, "vocal track stays as it was", "vocal tracks stay as they were") + ".");
}

void keepVocalsInSolo (const PlannerInput& input, const std::vector<FittedSection>& sections, BuildState& state)
{
    for (const auto& section : sections)
    {
        if (section.key != "solo")
            continue;

        auto lanesBefore = state.lanes;
        const auto mutedNames = muteVocals (input.tracks, section, state.lanes);

        if (mutedNames.empty())
            continue;

        if (audibleCountWithin (input.tracks, state.lanes, section.startBar, section.endBar) > 0)
        {
            state.notes.push_back (noteOnMutedVocals (section, mutedNames));
            state.reservedRanges.push_back ({ section.startBar, section.endBar });
        }
        else
        {
            state.notes.push_back (noteOnKeptVocals (section, mutedNames.size()));
            state.lanes = std::move (lanesBefore);
        }
    }
}

} // namespace tarnik
