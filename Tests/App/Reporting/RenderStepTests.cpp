#include "Reporting/RenderStep.h"

#include "App/Support/TestWorkspace.h"
#include "Support/SongFiles.h"
#include "Workspace/ReportProposal.h"

TEST (RenderStep, TellsOfEachThingThatIsMissing)
{
    const TemporaryFolder home, folder;
    const auto mix = folder.file ("mix.wav");
    TestWorkspace test (home, { .renderPath = mix.getFullPathName() });
    const auto stems = writeSong (folder.file ("song"));
    ASSERT_EQ (test.load (stems), "");
    const auto version = planReportProposal (test.workspace, test.workspace.song);

    EXPECT_EQ (runRenderStep (test.workspace, version).size(), 0);
    EXPECT_TRUE (mix.existsAsFile());

    juce::File (stems[2]).deleteFile();
    folder.file ("mix.wav.rpp").deleteFile();
    folder.file ("mix.wav.rpp/full").create();
    const auto problems = runRenderStep (test.workspace, version);
    ASSERT_EQ (problems.size(), 2);
    EXPECT_TRUE (problems[0].endsWith ("the mix lacks them: Pad")) << problems[0];
    EXPECT_TRUE (problems[1].contains ("mix.wav.rpp")) << problems[1];
}
