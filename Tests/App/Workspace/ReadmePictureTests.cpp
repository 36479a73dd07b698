#include "App/Support/TestWorkspace.h"
#include "Support/MessageLoop.h"
#include "Support/Pictures.h"
#include "Support/SongFiles.h"

#include <gtest/gtest.h>

/** README.md begins with this picture. */
TEST (ReadmePicture, ShowsAVersionOfALoadedSongWhole)
{
    const TemporaryFolder home;
    TestWorkspace program { home };
    auto& workspace = program.workspace;
    auto& arrange = workspace.view.arrangeView;
    workspace.view.setSize (1440, 900);
    ASSERT_EQ (program.load (writeSong (home.file ("Midnight Harbour"), 13)), "");

    workspace.view.showScreen (QvxMainView::arrangementScreen);
    arrange.onVersionChosen (2);
    arrange.getSideDock().controls.setFilterSweep (true);
    arrange.getSideDock().controls.onFilterSweepChanged (true);
    workspace.transport.seekToBar (23.3);
    ASSERT_TRUE (waitUntil ([&workspace] { return ! workspace.mix.isPending(); }));
    runMessageLoop (250); // until the switch has slid over
    writePicture (workspace.view, "Arrangement");
}
