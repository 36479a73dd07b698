#pragma once

#include "Gestures/Gestures.h"
#include "Import/SongLanes.h"
#include "Kit/ViewRecords.h"
#include "Planner/ArrangementVersion.h"
#include "Song/Song.h"
#include "Transitions/QvxSwellRender.h"

// How tracks sound, as pictures: the loudest sample of each small piece of a bar.

/** Pieces of a bar in the pictures that the window draws. */
constexpr int picturePointsPerBar = 64;

/** The active tracks as they arrived. One without a whole bar has an empty picture. */
std::vector<PeakEnvelope> materialPeakEnvelopes (const std::vector<tarnik::AnalysisTrack>& tracks,
                                                 double bpm,
                                                 double offsetSeconds,
                                                 int pointsPerBar = picturePointsPerBar);

/** How loud low, middle and high roles play over a song, the loudest at 1; at most so many points. */
std::vector<BandPoint> roleBandEnergies (const std::vector<tarnik::AnalysisTrack>& tracks,
                                         const std::vector<PeakEnvelope>& pictures,
                                         int points);

/** The active tracks as a version plays them, with its transitions.
    @param swellClips those of its reverse swells that are rendered */
std::vector<PeakEnvelope> versionTrackWaves (const Song& song,
                                             const tarnik::ArrangementVersion& version,
                                             const tarnik::gestures::Gestures& gestures,
                                             const std::vector<QvxSwellRender::FinishedClip>& swellClips,
                                             int pointsPerBar = picturePointsPerBar);

/** Gives each row the picture at its place. */
void setRowWaves (std::vector<TrackViewRow>& rows, const std::vector<PeakEnvelope>& pictures);
