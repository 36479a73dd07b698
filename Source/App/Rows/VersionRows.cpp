#include "Rows/VersionRows.h"

#include "Genres/SectionWords.h"
#include "Rows/MaterialRows.h"

#include <algorithm>

std::vector<RulerSection> versionSectionRows (const std::vector<tarnik::FittedSection>& sections)
{
    std::vector<RulerSection> rows;

    for (const auto& section : sections)
        rows.push_back ({ sectionDisplayWord (section.key), section.startBar, section.endBar + 1 });

    return rows;
}

std::vector<TrackViewRow> proposalTrackRows (const Song& song, const tarnik::ArrangementVersion& version)
{
    const auto tracks = tarnik::activeTracks (song.measuredTracks());
    auto rows = emptyTrackRows (song, true);
    rows.resize (std::min (rows.size(), version.lanes.size()));

    for (std::size_t i = 0; i < rows.size(); ++i)
    {
        if (tracks[i]->sendEffect)
            rows[i].note = TRANS ("Return path. The proposal keeps it as the tail of the other tracks.");

        for (const auto gain : version.lanes[i].gains)
            rows[i].laneValues.push_back (std::clamp (gain, 0.0f, 1.0f));
    }

    return rows;
}

//======================================================================================================================
std::vector<juce::Range<int>> movedBarRanges (const tarnik::ArrangementVersion& version)
{
    juce::SparseSet<int> bars;

    if (version.built)
        for (const auto& clip : version.clips)
            if (clip.moved || clip.sourceStart != clip.fromBar)
                bars.addRange (
                    juce::Range (clip.fromBar, clip.toBar + 1).getIntersectionWith ({ 1, version.bars + 1 }));

    return { bars.getRanges().begin(), bars.getRanges().end() };
}

std::vector<std::pair<float, float>> movedBarSpans (const tarnik::ArrangementVersion& version)
{
    const auto partAt = [&version] (int bar)
    { return static_cast<float> (bar - 1) / static_cast<float> (version.bars); };
    std::vector<std::pair<float, float>> spans;

    for (const auto& range : movedBarRanges (version))
        spans.emplace_back (partAt (range.getStart()), partAt (range.getEnd()));

    return spans;
}
