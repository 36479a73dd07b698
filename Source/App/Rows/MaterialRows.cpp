#include "Rows/MaterialRows.h"

#include "Analysis/RoleKeys.h"
#include "Genres/SectionWords.h"
#include "Rows/TrackPictures.h"

#include <algorithm>

int roleIndexFromKey (const std::string& roleKey)
{
    return static_cast<int> (std::min (tarnik::roleIndex (roleKey), tarnik::roleKeys.size() - 1));
}

juce::String roleKeyFromIndex (int roleIndex)
{
    const auto isRole = roleIndex >= 0 && roleIndex < static_cast<int> (tarnik::roleKeys.size());
    return std::string (isRole ? tarnik::roleKeys[static_cast<std::size_t> (roleIndex)] : tarnik::roleKeys.back());
}

//======================================================================================================================
std::vector<RulerSection> sectionRowsFromSummaries (const std::vector<tarnik::SectionSummary>& sections)
{
    std::vector<RulerSection> rows;

    for (const auto& section : sections)
        rows.push_back ({ sectionDisplayWord (section.label), section.startBar, section.endBar + 1 });

    return rows;
}

int lastSectionBar (const std::vector<tarnik::SectionSummary>& sections)
{
    auto last = 0;

    for (const auto& section : sections)
        last = std::max (last, section.endBar);

    return last;
}

std::vector<std::uint8_t> roleActivityMasks (const std::vector<tarnik::sections::FeatureRecord>& bars, double threshold)
{
    std::vector<std::uint8_t> masks;

    for (const auto& bar : bars)
    {
        auto mask = 0;

        for (std::size_t role = 0; role < bar.roleLevels.size(); ++role)
            if (bar.roleLevels[role] > threshold)
                mask |= 1 << role;

        masks.push_back (static_cast<std::uint8_t> (mask));
    }

    return masks;
}

//======================================================================================================================
std::vector<TrackViewRow> emptyTrackRows (const Song& song, bool isVersionShown)
{
    const auto& tracks = song.measuredTracks();
    const auto sourceNames = trackRowNames (song, isVersionShown);
    std::vector<TrackViewRow> rows;

    for (const auto index : tarnik::activeTrackIndices (tracks))
    {
        auto& row = rows.emplace_back();
        row.name = juce::String::fromUTF8 (tracks[index].name.c_str());
        row.role = roleIndexFromKey (tracks[index].role);
        row.sourceName = sourceNames[static_cast<int> (index)];
    }

    return rows;
}

/** The pictures of a song that has none yet are the coarse ones that its analysis drew. */
static std::vector<PeakEnvelope> picturesOf (const Song& song)
{
    if (! song.pictures.empty())
        return song.pictures;

    std::vector<PeakEnvelope> pictures;

    for (const auto index : tarnik::activeTrackIndices (song.measuredTracks()))
        if (const auto& measured = song.analysis.measurements.tracks; index < measured.size())
            pictures.push_back ({ measured[index].blockPeaks,
                                  static_cast<int> (measured[index].blocksPerBar),
                                  static_cast<float> (measured[index].peakBlockLevel) });

    return pictures;
}

std::vector<TrackViewRow> materialTrackRows (const Song& song)
{
    const auto tracks = tarnik::activeTracks (song.measuredTracks());
    auto rows = emptyTrackRows (song, false);

    for (std::size_t i = 0; i < rows.size(); ++i)
    {
        if (tracks[i]->sendEffect)
            rows[i].note =
                TRANS ("Return path. What plays here is counted as the tail of the other tracks, not as playing "
                       "of its own.");

        for (const auto& bar : song.analysis.sections.features)
            rows[i].laneValues.push_back (
                i < bar.levels.size() ? static_cast<float> (std::clamp (bar.levels[i], 0.0, 1.0)) : 0.0f);
    }

    setRowWaves (rows, picturesOf (song));
    return rows;
}
