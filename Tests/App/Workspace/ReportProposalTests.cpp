#include "Workspace/ReportProposal.h"

#include "App/Shelf/MeasuredSong.h"
#include "App/Support/TestWorkspace.h"

#include <gtest/gtest.h>

TEST (ReportProposal, FollowsTheGenreAtAnyTempo)
{
    const TemporaryFolder home;
    TestWorkspace test (home);
    const MeasuredSong measured;
    Song song;
    song.audio.tracks = measured.tracks;
    song.analysis = measured.analysis;
    song.analysis.tempoCandidates.resize (1);
    song.analysis.measurements.detailed = true;

    test.workspace.choices.genre.vocabulary = tarnik::Vocabulary::HipHop;
    const auto version = planReportProposal (test.workspace, song);
    EXPECT_EQ (version.plan.templateKey, "hiphop") << "although the song has 132 BPM";
}
