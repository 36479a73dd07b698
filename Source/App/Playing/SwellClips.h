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
    SwellRequest swellRequest() const;
    void installSwellClips (std::uint64_t finished, std::vector<QvxSwellRender::FinishedClip> clips);

    Song& song;
    QvxMainView& view;
    PreviewMix& mix;

    SwellRequest latest; ///< what the mix's clips were made from, or will be
    std::uint64_t generation = 0; ///< of the request whose clips are on their way; 0 for none

    QvxSwellJob job;
    LateAnswers later;
};
