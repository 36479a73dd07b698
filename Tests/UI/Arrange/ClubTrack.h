#pragma once

#include "Arrange/QvxFindingList.h"
#include "Kit/QvxVisibleRange.h"
#include "Kit/ViewRecords.h"

/** A club track of 128 bars as the parts of the arrangement screen receive it. */
namespace ClubTrack
{
inline constexpr int bars = 128;
inline const QvxVisibleRange wholePiece { 1.0, bars, 240.0 / 126.0 };

inline std::vector<RulerSection> sections()
{
    return { { "Intro", 1, 17 },     { "Build-up", 17, 25 }, { "Drop", 25, 57 },   { "Breakdown", 57, 73 },
             { "Build-up", 73, 81 }, { "Drop 2", 81, 113 },  { "Outro", 113, 129 } };
}

inline std::vector<FindingRow> findings()
{
    return {
        { {},
          "The second drop is no louder than the first",
          "Both drops play at the same level, so the second has nothing "
          "left to add. Let one more track wait for it, or take the pads out of the first drop.",
          {},
          81,
          113,
          0 },
        { {},
          "Kick and bass fall silent in the middle of the drop",
          "Two bars without low end sound like a mistake unless a "
          "fill leads back in.",
          {},
          41,
          43,
          0 },
        { {},
          "The intro brings in four tracks at once",
          "Let them come in one after another, four bars apart.",
          {},
          9,
          17,
          1 },
        { {}, "Vocal chops play in every section", "", {}, 1, 129, 1 },
        { {}, "The breakdown takes the drums away", "", {}, 57, 73, 2 },
        { {}, "The ending fades over eight bars", "", {}, 121, 129, 2 },
    };
}

/** How full the piece sounds in a bar, 0 to 1. */
inline float energyOf (int bar)
{
    const float levels[] { 0.3f, 0.5f, 0.9f, 0.25f, 0.55f, 1.0f, 0.35f };
    for (size_t index = 0; auto& section : sections())
    {
        if (bar >= section.startBar && bar < section.toBar)
            return levels[index] * (bar % 8 == 0 ? 0.85f : 1.0f);
        ++index;
    }
    return 0.0f;
}
} // namespace ClubTrack
