#pragma once

#include <vector>

class Workspace;

// The shown card, or the song as it arrived, in the arrangement view.

/** Draws the shown card, with the transitions that were planned for it.
    @param keepView it was drawn already, and only the marks of its differences change */
void pushShownVersionToViews (Workspace& workspace, bool keepView);

/** Shows on both screens which tracks are silent, and which play alone. */
void showMutesAndSolos (Workspace& workspace);

/** Draws the tracks of the shown version again, after its swells were rendered. */
void refreshShownTrackWaves (Workspace& workspace);

/** How loud the template wants each bar of the shown card, 0 to 1. */
std::vector<float> templateCurveFor (const Workspace& workspace);
