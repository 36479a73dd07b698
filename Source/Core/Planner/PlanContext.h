#pragma once

#include "Planner/BreakdownDepth.h"
#include "Planner/SeededDice.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** What every rule of one build reads. */
struct PlanContext
{
    int sourceBars = 0; ///< bars of the material that the version is made of
    bool isLoop = false; ///< the material is loops
    int targetBars = 0; ///< length of the version
    double secondsPerBar = 0; ///< length of a bar
    bool allowMove = false; ///< material may play at other places than its own
    std::int64_t seed = 0; ///< seed of the dice
    SeededDice* dice = nullptr; ///< the dice that all rules share; null where nothing is drawn
    BreakdownDepth depth {}; ///< what keeps playing in the built breakdown
    bool limitBreakdowns = false; ///< as in ProposalOptions
};

/** The numbers of the tracks of each role, ascending. */
struct RoleIndex
{
    std::vector<std::uint64_t> kick;
    std::vector<std::uint64_t> drums;
    std::vector<std::uint64_t> perc;
    std::vector<std::uint64_t> bass;
    std::vector<std::uint64_t> harm;
    std::vector<std::uint64_t> vocal;
    std::vector<std::uint64_t> fx;
};

/** One flag for each track: it is a fill that belongs in front of a drop. */
using FillFlags = std::vector<bool>;

/** How the tracks are laid out along the sections. */
struct LaneOptions
{
    double thinStrength = 0; ///< distance in priority between the tracks of one role
    bool sectionThinning = false; ///< tracks drop out in sections of low energy
    int keepCount = 0; ///< tracks that every section keeps
    bool fillThin = false; ///< silent tracks may borrow material from other places
    const FillFlags& fillFlags; ///< fills never borrow
};

} // namespace tarnik
