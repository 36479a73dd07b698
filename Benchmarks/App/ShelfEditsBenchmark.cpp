#include "App/Support/TestWorkspace.h"
#include "Support/MessageLoop.h"
#include "Support/SongFiles.h"

#include <benchmark/benchmark.h>

/** A window on the screen with a song of 20 tracks, whose second version is shown. */
struct OpenSong
{
    OpenSong()
    {
        auto& view = program.workspace.view;
        view.setSize (1440, 900);
        view.addToDesktop (0);
        view.setVisible (true);

        program.load (writeSong (home.file ("Song"), 20));
        view.showScreen (QvxMainView::arrangementScreen);
        view.arrangeView.getSideDock().controls.onFilterSweepChanged (true);
        view.arrangeView.onVersionChosen (2);
        runMessageLoop (500);
    }

    const TemporaryFolder home;
    TestWorkspace program { home };
};

/** Does something that the user waits for, and paints what comes of it. */
template <typename Action>
static void answer (benchmark::State& state, Action&& act)
{
    OpenSong song;
    auto& workspace = song.program.workspace;

    for (auto _ : state)
    {
        act (workspace);
        flushPendingRepaints (workspace.view);

        state.PauseTiming();
        runMessageLoop (100); // the mix is built in the background
        state.ResumeTiming();
    }
}

static void moveBoundary (benchmark::State& state)
{
    auto there = false;

    answer (state,
            [&there] (Workspace& workspace)
            {
                auto& ruler = workspace.view.arrangeView.getRuler();
                const auto start = workspace.shelf.shownVersion()->sections[1].startBar;
                there = ! there;
                ruler.onBoundaryMoved (ruler.getPlanGeneration(), 1, there ? start + 4 : start - 4);
            });
}

static void rollVersion (benchmark::State& state)
{
    answer (state, [] (Workspace& workspace) { workspace.view.arrangeView.getVersionBar().onNewSimilarVersion(); });
}

static void changeLength (benchmark::State& state)
{
    auto bars = 48;

    answer (state,
            [&bars] (Workspace& workspace)
            {
                bars = bars == 48 ? 64 : 48;
                workspace.view.arrangeView.getSideDock().controls.onTargetBarsChanged (bars);
            });
}

BENCHMARK (moveBoundary)
    ->Name ("move a section boundary")
    ->Unit (benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations (20);
BENCHMARK (rollVersion)->Name ("roll a version")->Unit (benchmark::kMillisecond)->UseRealTime()->Iterations (7);
BENCHMARK (changeLength)
    ->Name ("change the length of versions")
    ->Unit (benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations (20);
