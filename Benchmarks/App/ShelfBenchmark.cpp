#include "Shelf/ShelfBuilder.h"

#include <benchmark/benchmark.h>

#include <deque>

using namespace tarnik;

/** A finished song of 20 tracks and 128 bars, in which every rule finds something to do. */
class SongForPlanner
{
public:
    SongForPlanner()
    {
        const char* const roles[] { "kick", "drums", "perc", "perc", "perc", "bass", "harm", "harm", "vocal", "fx" };

        for (int track = 0; track < 20; ++track)
            addTrack (roles[track % 10], track);

        input.sourceBars = bars;
        input.secondsPerBar = 240.0 / 126;
        input.analysisTrackCount = input.tracks.size();
        input.triggers = { true, true, { 0, 5, 6 } };

        for (int bar = 17; bar < bars; bar += 16)
        {
            input.transitionRows.push_back ({ bar, bar % 32 == 1 ? "Drop" : "Breakdown", false, bar / 10.0 });
            input.sectionRows.push_back ({ bar % 32 == 1 ? "Drop" : "Breakdown", bar, bar + 15, 0.5 });
        }
    }

    PlannerInput input;

private:
    static constexpr int bars = 128;

    void addTrack (const std::string& role, int number)
    {
        auto& trackLevels = levels.emplace_back (bars);
        auto& trackActivity = activities.emplace_back (bars);
        PlanTrack track;
        track.key = track.name = role + " " + std::to_string (number);
        track.role = role;
        track.measuredBars = bars;
        track.levelHigh = 0.2;
        track.meanRunBars = number % 10 == 9 ? 2 : 16;

        for (std::size_t bar = 0; bar < bars; ++bar)
        {
            // Rhythm plays on; the others come and go in passages of different lengths.
            const auto sounds = number % 10 < 6 || bar / (4 + static_cast<std::size_t> (number) % 7) % 2 == 1;
            trackLevels[bar] = sounds ? 0.05f + 0.01f * static_cast<float> (bar % 8) : 0.0f;
            trackActivity[bar] = sounds ? 2 : 0;
            track.activeBars += sounds ? 1 : 0;
        }

        track.barLevels = trackLevels;
        track.barActivity = trackActivity;
        input.tracks.push_back (track);
    }

    std::deque<std::vector<float>> levels;
    std::deque<std::vector<std::uint8_t>> activities;
};

/** The user waits while a shelf of up to twelve versions is built: it has to stay below 100 ms. */
static void buildShelf (benchmark::State& state)
{
    const SongForPlanner song;
    ProposalOptions options;
    options.announceChanges = true;
    options.fillsBeforeDrops = true;
    options.breakdownThinning = 1;

    for (auto _ : state)
        if (buildShelfCards (song.input, options, 12).cards.size() < 2)
            state.SkipWithError ("The shelf has nothing to choose from");
}

BENCHMARK (buildShelf)->Name ("build a shelf")->Unit (benchmark::kMillisecond);
