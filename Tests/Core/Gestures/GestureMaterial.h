#pragma once

#include "Analysis/SignalLevel.h"
#include "Gestures/GesturePlanInput.h"

#include <cmath>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace tarnik::gestures
{

/** Tracks of 1000 samples a bar, and a version that plays them as they are until a test changes its lanes. */
class GestureMaterial
{
public:
    explicit GestureMaterial (int barCount, std::vector<FittedSection> fittedSections = {})
        : sections (std::move (fittedSections)),
          bars (barCount)
    {
    }

    /** Adds a track whose signal is computed sample by sample. */
    void addTrack (const std::string& role, const std::function<double (int)>& sampleAt, float lowShare = 0.1f)
    {
        auto& [signal, levels, lowShares] = *signals.emplace_back (std::make_shared<Signal>());
        lowShares.assign (bars, lowShare);

        for (auto sample = 0; sample < bars * barLength; ++sample)
            signal.push_back (static_cast<float> (sampleAt (sample)));

        for (auto bar = 0; bar < bars; ++bar)
            levels.push_back (static_cast<float> (rmsLevel (signal, bar * barLength, (bar + 1) * barLength)));

        tracks.push_back ({ role, false, levels, lowShares, signal });

        auto& lane = lanes.emplace_back();
        lane.gains.assign (bars, 1.0f);

        for (auto bar = 1; bar <= bars; ++bar)
            lane.sourceBars.push_back (bar);
    }

    GesturePlanInput input() const { return { sections, tracks, lanes, barLength, 1.0, 0.0 }; }

    static constexpr int barLength = 1000;

    std::vector<FittedSection> sections;
    std::vector<GestureTrackInput> tracks;
    std::vector<Lane> lanes;

private:
    struct Signal
    {
        std::vector<float> samples, levels, lowShares;
    };

    int bars;
    std::vector<std::shared_ptr<Signal>> signals; ///< shared, so that copies of the material stay valid
};

/** A sound that sets in at the start of every bar and is gone after an eighth of it. */
inline auto hits (double level)
{
    return [level] (int sample) { return sample % 1000 < 125 ? level * (sample % 2 == 0 ? 1 : -1) : 0.0; };
}

/** A steady sound. */
inline auto hum (double level)
{
    return [level] (int sample) { return level * std::sin (sample * 0.3); };
}

} // namespace tarnik::gestures
