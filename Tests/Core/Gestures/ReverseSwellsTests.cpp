#include "Gestures/ReverseSwells.h"

#include "GestureMaterial.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace tarnik;
using namespace tarnik::gestures;

/** A sound from one position to another, in samples of each bar. */
static auto soundBetween (int first, int last)
{
    return [=] (int sample) { return sample % 1000 >= first && sample % 1000 < last ? 0.5 : 0.0; };
}

static GestureMaterial makeMaterial (const std::string& role, const std::function<double (int)>& sampleAt)
{
    GestureMaterial material (8, { { "intro", 1, 4, 4, 50, {} }, { "drop", 5, 8, 4, 50, {} } });
    material.addTrack (role, sampleAt);
    return material;
}

TEST (ReverseSwells, UseTheFirstSoundOfTheDrop)
{
    auto material = makeMaterial ("perc", soundBetween (902, 1000));
    material.lanes[0].sourceBars[4] = 2;
    Gestures gestures;

    placeReverseSwell (material.input(), CutSource::drums, gestures);
    material.lanes[0].sourceBars[5] = 3;
    placeReverseSwell (material.input(), CutSource::drums, gestures);

    const auto& swells = gestures.swells;
    ASSERT_EQ (swells.size(), 2u);
    EXPECT_TRUE (gestures.notes.empty());
    EXPECT_EQ (swells[0].dropBar, 5);
    EXPECT_DOUBLE_EQ (swells[0].source, 2.9) << "levels are measured in steps of 5 ms";
    EXPECT_DOUBLE_EQ (swells[0].at, 5.9);
    EXPECT_DOUBLE_EQ (swells[0].length, 0.1) << "the next bar of the version plays something else";
    EXPECT_DOUBLE_EQ (swells[1].length, 0.25) << "the next bar goes on";
}

TEST (ReverseSwells, NotesTellWhereThereIsNone)
{
    const auto damaged = [] (int) { return NAN; };
    auto dropAtStart = makeMaterial ("vocal", soundBetween (0, 500));
    dropAtStart.sections = { { "drop", 1, 8, 8, 50, {} } };
    auto beyondTheSignal = makeMaterial ("vocal", soundBetween (0, 500));
    beyondTheSignal.lanes[0].sourceBars[4] = 9;

    for (const auto& [material, note] :
         { std::pair { makeMaterial ("vocal", soundBetween (0, 0)), "bar 5: no swell, no suitable vocal source" },
           { makeMaterial ("harm", soundBetween (0, 500)), "bar 5: no swell, no suitable vocal source" },
           { makeMaterial ("vocal", damaged), "bar 5: no swell, invalid vocal source" },
           { beyondTheSignal, "bar 5: no swell, invalid vocal source" },
           { dropAtStart, "bar 1: no swell, no time before bar 1" } })
    {
        Gestures gestures;
        placeReverseSwell (material.input(), CutSource::vocal, gestures);

        EXPECT_TRUE (gestures.swells.empty());
        EXPECT_EQ (gestures.notes, std::vector<std::string> { note });
        EXPECT_EQ (gestures.missingSwells.size(), 1u);
    }
}
