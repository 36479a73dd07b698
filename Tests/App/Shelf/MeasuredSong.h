#pragma once

#include "Pipeline/AnalysisResult.h"

/** A song of 96 bars at 132 BPM as the analysis leaves it; its second track isn't used. */
struct MeasuredSong
{
    MeasuredSong()
    {
        addTrack ("Kick", "kick", 1, 96);
        addTrack ("Room", "off", 1, 96);
        addTrack ("Pad", "harm", 17, 80);
        addTrack ("Keys", "harm", 1, 48);
        addTrack ("Vox", "vocal", 33, 64);
        tracks[2].mark = "haupt";

        analysis.measurements.bars = 96;
        analysis.measurements.secondsPerBar = 240.0 / 132;
        analysis.sections.summaries = { { "Drop", 1, 96, 0.9 } };

        auto& structure = analysis.structure;
        structure.done = true;
        structure.levelStats.noLongRhythmPause = true;
        structure.levelStats.longRunTracks = { 1 };
        structure.preparations.resize (1);
        structure.preparations[0].bar = 33;
        structure.preparations[0].fromLabel = "Intro";
        structure.preparations[0].toLabel = "Drop";
        structure.preparations[0].strength = 0.5;
    }

    std::vector<tarnik::AnalysisTrack> tracks;
    tarnik::AnalysisResult analysis;

private:
    void addTrack (const std::string& name, const std::string& role, std::size_t firstBar, std::size_t lastBar)
    {
        tarnik::AnalysisTrack track;
        track.key = name + "#" + std::to_string (tracks.size());
        track.name = name;
        track.role = role;
        tracks.push_back (track);

        auto& measurement = analysis.measurements.tracks.emplace_back();
        measurement.bars = 96;
        measurement.activeBars = lastBar - firstBar + 1;
        measurement.levelHigh = 0.1;
        measurement.meanRunBars = static_cast<double> (measurement.activeBars);

        for (std::size_t bar = 1; bar <= 96; ++bar)
        {
            const auto sounds = bar >= firstBar && bar <= lastBar;
            measurement.barRms.push_back (sounds ? 0.1f : 0.0f);
            measurement.barActivity.push_back (sounds ? 2 : 0);
        }
    }
};
