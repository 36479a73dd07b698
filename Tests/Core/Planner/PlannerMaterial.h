#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace tarnik
{

/** Tracks whose level is given bar by bar, and what the planner needs to work on them. */
class PlannerMaterial
{
public:
    explicit PlannerMaterial (int bars);

    /** Adds a track. The level of a bar, counted from 1, is 0 where the track is silent. */
    PlanTrack& addTrack (const std::string& role, const std::string& name, const std::function<double (int)>& levelAt);

    /** A build that has only begun: every track plays where its material sounds. */
    BuildState startBuild() const;

    /** Lets chance take part in what is built from now on. */
    void rollDice (std::int64_t seed);

    /** How often the dice have been thrown since then. */
    int throwCount() const;

    PlannerInput input;
    PlanContext context;
    SeededDice dice;

    PlannerMaterial (const PlannerMaterial&) = delete;

private:
    std::deque<std::vector<float>> levels;
    std::deque<std::vector<std::uint8_t>> activities;
};

/** A level for addTrack: the track plays only from the first to the last of these bars. */
std::function<double (int)> playsIn (std::vector<BarRange> ranges, double level = 0.1);

/** A level for addTrack: the track plays all the time. */
std::function<double (int)> playsAlways (double level = 0.1);

/** A section that ends where the next one begins; the first starts at bar 1. */
struct SectionOutline
{
    std::string key;
    int bars = 0;
    double energy = 0;
};

std::vector<FittedSection> makeSections (const std::vector<SectionOutline>& outlines);

/** Where a lane plays, with its gain where that isn't 1: "1-8 17-32x0.5". */
std::string playedBars (const Lane& lane);

/** The notes of a build, one a line: level, title and text separated by " | ". */
std::string allNotes (const std::vector<ProposalNote>& notes);

/** What came of a build: where each track plays, one a line, and then all notes. */
std::string outcomeOf (const BuildState& state);

} // namespace tarnik
