#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/SectionRecords.h"
#include "Analysis/TrackMeasurements.h"

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

/** The sound of a piece bar by bar, in numbers that can be compared. */
namespace tarnik::sections
{

/** Level above which a track can be heard in a bar. */
inline constexpr auto audibleLevel = 0.08;

/** An active track and its measurement. */
struct FeatureSource
{
    const AnalysisTrack* track;
    const TrackMeasurement* measurement;
};

/** What one track does in one bar. */
struct AccessValues
{
    double level = 0; ///< level between the track's quiet and its loud bars, 0..1
    double lowShare = 0; ///< share of power at 150 Hz and below
    double brightness = 0; ///< mean frequency, 0..1
    double attack = 0; ///< summed rises of loudness in relation to the track's other bars
};

/** Reads the values of a track in a bar, counted from 0. */
using FeatureAccessor = std::function<AccessValues (const FeatureSource&, std::uint64_t bar)>;

/** One record for each bar. */
std::vector<FeatureRecord> sectionFeatureMatrix (std::uint64_t barCount,
                                                 const std::vector<FeatureSource>& sources,
                                                 const FeatureAccessor& valuesOf);

/** How much each track counts, from 0 for the quietest to 1 for the loudest. Without a difference in loudness, all
    count the same.
*/
std::vector<double> trackWeights (const std::vector<FeatureSource>& sources);

/** Scales values to 0..1 between the lowest and the highest tenth; all give 0 when these are the same. */
std::vector<double> robustScale (const std::vector<double>& values);

/** The mean of one value of several records; 0 without any record. */
template <typename Record, typename Value>
double mean (std::span<Record> records, Value value)
{
    auto sum = 0.0;

    for (const auto& record : records)
        sum += std::invoke (value, record);

    return records.empty() ? 0.0 : sum / static_cast<double> (records.size());
}

} // namespace tarnik::sections
