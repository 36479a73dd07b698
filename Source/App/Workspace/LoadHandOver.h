#pragma once

#include "Loading/StemLoad.h"

class Workspace;

// From the end of a load to the song on the screen.

/** Takes a load that has ended: the song becomes the open one, or a sentence says why it doesn't. */
void onLoadFinished (Workspace& workspace, FinishedLoad load);

/** Puts a load with audio into the song: all that belongs to the song before goes at once. */
void takeSongOver (Workspace& workspace, FinishedLoad& load);

/** Shows a newly measured song in the arrangement view and builds its versions.
    @param keepChoices the song was only measured anew, or its session is being restored */
void refreshAfterLoad (Workspace& workspace, bool keepChoices);

/** Shows it in the import assistant. */
void syncAssistantAfterLoad (Workspace& workspace, bool fixedTempo);

/** Only its texts, in the language of the interface. */
void refreshAssistantTexts (Workspace& workspace);

/** Shows the open song again, or none, after the demo of the tour. */
void showOpenSong (Workspace& workspace);

void showGridPicture (Workspace& workspace);
void updateGridBeatButtons (Workspace& workspace);
void refreshSectionEditor (Workspace& workspace);

/** Names the sections anew after the genre in force got other words. What the user made of them stays. */
void refreshSectionWords (Workspace& workspace);
