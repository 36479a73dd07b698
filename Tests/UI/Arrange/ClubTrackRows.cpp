#include "ClubTrackRows.h"

#include "Gestures/SweepCurve.h"
#include "Kit/QuorvexLookAndFeel.h"

using enum QuorvexLookAndFeel::Role;

//==============================================================================
/** How loud a track of this role is within a bar, at a place from 0 to 1. */
static float loudness (int role, double place)
{
    const auto beat = std::fmod (place * 4.0, 1.0);
    const auto eighth = std::fmod (place * 8.0, 1.0);
    switch (role)
    {
        case Kick: return static_cast<float> (std::exp (-6.0 * beat));
        case Drums: return static_cast<float> (0.8 * std::exp (-7.0 * std::fmod (beat + 0.5, 1.0)));
        case Perc: return static_cast<float> (0.5 * std::exp (-5.0 * eighth));
        case Bass: return static_cast<float> (0.9 * (beat < 0.25 ? 0.2 : 1.0 - 0.5 * beat));
        case Vocal: return static_cast<float> (0.7 * std::abs (std::sin (place * 9.0)));
        case FX: return static_cast<float> (0.6 * place);
        default: return static_cast<float> (0.5 + 0.1 * std::sin (place * 6.0));
    }
}

/** Gives the track its lane, and a sound that plays where the lane does. */
static void fillLane (TrackViewRow& track, const std::vector<float>& activityOfSections)
{
    constexpr int pointsPerBar = 32;
    for (size_t index = 0; auto& section : ClubTrack::sections())
        track.laneValues.resize (static_cast<size_t> (section.toBar - 1), activityOfSections[index++]);

    track.wavePointsPerBar = pointsPerBar;
    track.wavePeak = 1.0f;
    for (auto level : track.laneValues)
        for (int point = 0; point < pointsPerBar; ++point)
            track.wavePeaks.push_back (level * loudness (track.role, point / static_cast<double> (pointsPerBar)));
}

//==============================================================================
static void addRoll (TrackViewRow& track, int dropBar)
{
    auto bar = dropBar - 2.0;
    for (auto length : { 0.5, 0.5, 0.25, 0.25, 0.125, 0.125, 0.125, 0.125 })
    {
        TransitionBadge roll { .fromBar = bar, .toBar = bar + length, .roll = true, .on = true, .dropBar = dropBar };
        roll.level = static_cast<float> (1.0 - 0.3 * (dropBar - bar));
        track.badges.push_back (roll);
        bar += length;
    }
}

/** Adds a curve over some bars before a drop: a filter sweep, or the swell of a reversed tail. */
static void addCurve (TrackViewRow& track, int dropBar, int bars, bool isSwell, bool isOn)
{
    TransitionBadge badge { .fromBar = static_cast<double> (dropBar - bars),
                            .toBar = static_cast<double> (dropBar),
                            .swell = isSwell,
                            .on = isOn,
                            .dropBar = dropBar,
                            .peak = isSwell ? 0.85 : 0.6 };
    badge.sweepFromBar = badge.fromBar;
    badge.sweepToBar = badge.toBar;
    for (int point = 0; point <= 32; ++point)
        badge.curve.push_back (static_cast<float> (tarnik::gestures::sweepCurve (point / 32.0, badge.peak, 0.9)));
    track.badges.push_back (badge);
}

std::vector<TrackViewRow> ClubTrack::tracks()
{
    struct Part
    {
        const char* name;
        QuorvexLookAndFeel::Role role;
        std::vector<float> activity; ///< in each section
    };
    const Part parts[] = {
        { "Kick Main", Kick, { 0.8f, 0.6f, 1.0f, 0.0f, 0.5f, 1.0f, 0.9f } },
        { "Kick Layer Top", Kick, { 0.0f, 0.0f, 0.7f, 0.0f, 0.0f, 0.7f, 0.0f } },
        { "Clap 909", Drums, { 0.0f, 0.5f, 0.8f, 0.0f, 0.6f, 0.8f, 0.6f } },
        { "Snare Build", Drums, { 0.0f, 0.7f, 0.0f, 0.0f, 0.9f, 0.0f, 0.0f } },
        { "Hat Closed", Drums, { 0.4f, 0.4f, 0.7f, 0.0f, 0.4f, 0.7f, 0.5f } },
        { "Hat Open Offbeat", Drums, { 0.0f, 0.0f, 0.8f, 0.0f, 0.0f, 0.9f, 0.4f } },
        { "Ride", Drums, { 0.0f, 0.0f, 0.0f, 0.0f, 0.0f, 0.6f, 0.0f } },
        { "Shaker", Perc, { 0.5f, 0.5f, 0.5f, 0.3f, 0.5f, 0.5f, 0.5f } },
        { "Congas Loop 124 BPM", Perc, { 0.0f, 0.4f, 0.6f, 0.0f, 0.4f, 0.6f, 0.4f } },
        { "Rim + Perc FX", Perc, { 0.3f, 0.0f, 0.4f, 0.0f, 0.0f, 0.4f, 0.3f } },
        { "Sub Bass", Bass, { 0.0f, 0.0f, 1.0f, 0.0f, 0.0f, 1.0f, 0.5f } },
        { "Mid Bass Reese (resampled, wide)", Bass, { 0.0f, 0.0f, 0.8f, 0.0f, 0.0f, 0.9f, 0.0f } },
        { "Piano Chords", Harm, { 0.0f, 0.5f, 0.6f, 0.9f, 0.7f, 0.7f, 0.0f } },
        { "Organ Stabs", Harm, { 0.0f, 0.0f, 0.7f, 0.0f, 0.0f, 0.8f, 0.0f } },
        { "Pad Warm", Harm, { 0.4f, 0.5f, 0.3f, 0.9f, 0.8f, 0.3f, 0.4f } },
        { "Strings", Harm, { 0.0f, 0.0f, 0.0f, 0.8f, 0.9f, 0.5f, 0.0f } },
        { "Lead Pluck", Harm, { 0.0f, 0.3f, 0.9f, 0.0f, 0.5f, 1.0f, 0.0f } },
        { "Arp 16th", Harm, { 0.0f, 0.6f, 0.6f, 0.4f, 0.7f, 0.7f, 0.2f } },
        { "Vocal Lead", Vocal, { 0.0f, 0.6f, 0.5f, 0.9f, 0.7f, 0.6f, 0.0f } },
        { "Vocal Chops", Vocal, { 0.0f, 0.0f, 0.8f, 0.0f, 0.0f, 0.9f, 0.0f } },
        { "Backing Vocals", Vocal, { 0.0f, 0.0f, 0.4f, 0.7f, 0.5f, 0.6f, 0.0f } },
        { "Riser", FX, { 0.0f, 0.8f, 0.0f, 0.0f, 0.9f, 0.0f, 0.0f } },
        { "Impact + Crash", FX, { 0.2f, 0.0f, 0.3f, 0.3f, 0.0f, 0.3f, 0.2f } },
        { "Reverb Return", FX, { 0.0f, 0.0f, 0.0f, 0.0f, 0.0f, 0.0f, 0.0f } },
    };

    std::vector<TrackViewRow> tracks;
    for (auto& part : parts)
    {
        auto& track = tracks.emplace_back();
        track.name = part.name;
        track.role = part.role;
        fillLane (track, part.activity);
    }

    for (auto dropBar : { 25, 81 })
    {
        addRoll (tracks[3], dropBar);
        addRoll (tracks[18], dropBar);
        addCurve (tracks[18], dropBar, 1, true, true);
        addCurve (tracks[18], dropBar, 8, false, false);
        addCurve (tracks[14], dropBar, 8, false, true);
        addCurve (tracks[17], dropBar, 8, false, dropBar == 25);
        addCurve (tracks[12], dropBar, 1, true, true);
    }

    auto& effectReturn = tracks.back();
    effectReturn.wavePeaks.clear();
    effectReturn.note =
        "Return path. What plays here is counted as the tail of the other tracks, not as playing of its own.";
    return tracks;
}
