#include "Rendering/ExportInputs.h"

#include <gtest/gtest.h>

TEST (ExportInputs, ASnapshotKeepsWhatTheWindowChanges)
{
    std::vector<tarnik::AnalysisTrack> tracks (2);
    tracks[1].name = "Bass";
    tracks[1].role = "bass";
    tracks[1].peak = 0.5;
    tracks[1].samples.assign (1000, 0.25f);

    std::vector<QvxSwellRender::FinishedClip> swells (1);
    swells[0].clip.audio.setSize (2, 100);
    swells[0].clip.audio.setSample (1, 50, 0.75f);

    ExportInputs inputs;
    inputs.tracks = &tracks;
    inputs.swellClips = &swells;
    const auto snapshot = makeExportSnapshot (inputs);
    tracks.clear();
    swells[0].clip.audio.clear();

    const auto frozen = snapshotInputs (*snapshot);
    ASSERT_EQ (frozen.tracks->size(), 2u);
    EXPECT_EQ (frozen.tracks->at (1).name, "Bass");
    EXPECT_EQ (frozen.tracks->at (1).role, "bass");
    EXPECT_EQ (frozen.tracks->at (1).peak, 0.5);
    EXPECT_TRUE (frozen.tracks->at (1).samples.empty());
    EXPECT_EQ (frozen.swellClips->at (0).clip.audio.getSample (1, 50), 0.75f);

    ASSERT_NE (frozen.version, nullptr);
    EXPECT_FALSE (frozen.version->built);
    EXPECT_TRUE (frozen.gestures->pieces.empty());
}
