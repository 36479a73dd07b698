#pragma once

#include "Planner/ArrangementVersion.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tarnik
{

/** What a loop does in the piece. */
enum class LoopClass : std::int32_t
{
    unknown = 0,
    carrier = 1, ///< long-running voice or harmony
    addition = 2, ///< runs alongside
    accent = 3 ///< plays in short passages
};

/** Whether a loop switches on and off together with another. */
enum class LoopBinding : std::int32_t
{
    unknown = 0,
    independent = 1,
    bound = 2
};

/** One loop of the material. */
struct LoopRecord
{
    std::uint64_t position = 0; ///< number of the track among the active ones
    LoopClass loopClass = LoopClass::unknown; ///< what it does
    LoopBinding binding = LoopBinding::unknown; ///< whether it goes together with another loop
    std::uint64_t boundTo = 0; ///< first of the loops that go together; 0 for any other loop
    int period = 0; ///< bars after which its pattern repeats; 0 when not measured
    bool patterned = false; ///< the pattern isn't just one steady level
    int measured = 0; ///< 1 when there were measurements to judge it by
};

/** All loops of the material. */
struct LoopClassification
{
    std::vector<LoopRecord> loops; ///< one for each active track
    int phraseBars = 0; ///< bars after which all patterns repeat together; 0 when unknown
    bool phraseKnown = false; ///< phraseBars is known
    std::uint64_t boundCount = 0; ///< loops that go together with others
};

/** The extra version that loop material gets. */
struct LoopVoicingResult
{
    std::string title;
    std::string planText; ///< what was done, in one line
    std::string templateKey; ///< template behind the version
    int bars = 0; ///< length of the version
    ArrangementVersion version;
};

} // namespace tarnik
