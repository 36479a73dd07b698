#include "Planner/ArrangementVersion.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (ArrangementVersion, IsTheSameWhereTheSameCanBeHeard)
{
    ArrangementVersion version;
    version.bars = 3;
    version.sections = makeSections ({ { "drop", 3 } });
    version.lanes = { { { 1, 0, 1 }, { 1, 2, 3 } } };

    auto other = version;
    other.lanes[0].sourceBars = { 1, 9 };
    EXPECT_TRUE (version.sameArrangementAs (other)) << "a silent bar, and a missing bar that stands for itself";

    const std::function<void (ArrangementVersion&)> changes[] {
        [] (auto& changed) { changed.lanes[0].sourceBars[2] = 1; },
        [] (auto& changed) { changed.lanes[0].gains[2] = 0.5; },
        [] (auto& changed) { changed.sections[0].key = "chorus"; },
        [] (auto& changed) { changed.lanes.clear(); },
    };

    for (const auto& change : changes)
    {
        auto changed = version;
        change (changed);
        EXPECT_FALSE (version.sameArrangementAs (changed));
    }
}

TEST (ArrangementVersion, ComparesTheClipsOfBuiltVersions)
{
    ArrangementVersion version;
    version.clips = { { 0, 1, 8, 1, 1 } };
    EXPECT_FALSE (version.sameClipsAs (version));

    version.built = true;
    auto other = version;
    other.clips[0].joinedToNext = true;
    EXPECT_TRUE (version.sameClipsAs (other));

    other.clips[0].toBar = 7;
    EXPECT_FALSE (version.sameClipsAs (other));
}
