#pragma once

class Workspace;

/** Shows a newly measured song in the arrangement view and builds its versions.
    @param keepChoices the song was only measured anew, or its session is being restored */
void refreshAfterLoad (Workspace& workspace, bool keepChoices);

/** Shows the open song again, or none, after the demo of the tour. */
void showOpenSong (Workspace& workspace);
