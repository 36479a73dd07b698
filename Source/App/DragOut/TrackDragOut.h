#pragma once

#include "Playing/TransitionPlan.h"

/** A track of the shown version, rendered so that it can be dragged into another program. */
class TrackDragOut
{
public:
    TrackDragOut (Services& services, Song& song, QvxMainView& view, VersionShelf& shelf, TransitionPlan& plan);
    ~TrackDragOut();

    /** Renders the track of a row, or hands out the file that is there already. */
    void startTrackDragRender (int row);

    /** Ends a render, since another song, version or track counts now. Late results reach nobody. */
    void cancelTrackDrag();

private:
    Services& services;
    Song& song;
    QvxMainView& view;
    VersionShelf& shelf;
    TransitionPlan& plan;
};
