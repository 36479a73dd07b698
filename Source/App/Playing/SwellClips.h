#pragma once

#include "Playing/PreviewMix.h"
#include "Preview/QvxSwellJob.h"

/** Keeps the reverse swells of the shown version rendered. */
class SwellClips
{
public:
    SwellClips (Song& song, QvxMainView& view, PreviewMix& mix);

    std::function<void()> onClipsReady;

    /** Renders the swells of the mix's plan, unless they are there or on their way. */
    void requestSwellClips();

    /** Forgets all swells, so that the next request renders them anew. */
    void cancelSwellClips();

private:
    Song& song;
    QvxMainView& view;
    PreviewMix& mix;

    QvxSwellJob job;
    LateAnswers later;
};
