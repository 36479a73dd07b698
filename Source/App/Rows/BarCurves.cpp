#include "Rows/BarCurves.h"

#include <algorithm>

/** Stretches values over the whole range from 0 to 1. */
static std::vector<float> stretched (const std::vector<double>& values)
{
    if (values.empty())
        return {};

    const auto [lowest, highest] = std::ranges::minmax (values);
    std::vector<float> curve;

    for (const auto value : values)
        curve.push_back (highest > lowest ? static_cast<float> ((value - lowest) / (highest - lowest)) : 0.5f);

    return curve;
}

std::vector<float> normaliseBarEnergy (const std::vector<tarnik::sections::FeatureRecord>& bars)
{
    std::vector<double> levels;

    for (const auto& bar : bars)
        levels.push_back (bar.level);

    return stretched (levels);
}

//======================================================================================================================
static std::vector<double> meanGains (const tarnik::ArrangementVersion& version)
{
    std::vector<double> means;

    if (! version.built || version.lanes.empty())
        return means;

    for (auto bar = 1; bar <= version.bars; ++bar)
    {
        auto sum = 0.0;

        for (const auto& lane : version.lanes)
            sum += std::max (lane.gainAt (bar), 0.0f);

        means.push_back (sum / static_cast<double> (version.lanes.size()));
    }

    return means;
}

std::vector<float> proposalEnergyCurve (const tarnik::ArrangementVersion& version)
{
    return stretched (meanGains (version));
}

std::vector<float> proposalMeanGainCurve (const tarnik::ArrangementVersion& version)
{
    const auto means = meanGains (version);
    return { means.begin(), means.end() };
}

//======================================================================================================================
/** The share of the active tracks that sound, bar by bar.
    @param sourceBarOf the bar of the song that a track plays in a bar */
template <typename SourceBar>
static std::vector<float> materialSoundingShare (const Song& song, int bars, SourceBar&& sourceBarOf)
{
    const auto active = tarnik::activeTrackIndices (song.measuredTracks());
    const auto& measured = song.analysis.measurements.tracks;
    std::vector<float> shares;

    for (auto bar = 1; bar <= bars && ! active.empty(); ++bar)
    {
        auto sounding = 0;

        for (std::size_t track = 0; track < active.size(); ++track)
        {
            const auto source = static_cast<std::size_t> (sourceBarOf (track, bar)) - 1;

            if (active[track] < measured.size() && source < measured[active[track]].barActivity.size()
                && measured[active[track]].barActivity[source] != 0)
                ++sounding;
        }

        shares.push_back (static_cast<float> (sounding) / static_cast<float> (active.size()));
    }

    return shares;
}

std::vector<float> originalEnergyCurve (const Song& song, const tarnik::ArrangementVersion& version)
{
    const auto& measurements = song.analysis.measurements;

    if (! measurements.detailed)
        return {};

    if (! song.analysis.loopCheck.withholdStructure)
        return materialSoundingShare (song,
                                      static_cast<int> (measurements.bars),
                                      [] (std::size_t, int bar) { return bar; });

    if (! version.built || version.lanes.size() != tarnik::activeTrackIndices (song.measuredTracks()).size())
        return {};

    return materialSoundingShare (song,
                                  version.bars,
                                  [&] (std::size_t track, int bar)
                                  { return version.lanes[track].sourceBarOrOwn (bar); });
}
