#pragma once

#include "Rendering/ExportInputs.h"
#include "Rendering/ExportProgress.h"

/** How it went to render a version. */
struct AudioRenderResult
{
    bool ok = false;
    juce::String error; ///< a sentence for the user; empty when all went well
    int renderedTracks = 0;
    juce::StringArray missingTracks; ///< names of the tracks whose files can't be read
    float peak = 0; ///< the loudest sample
    int zipEntries = 0; ///< files in the archive; 0 for a full mix
};

/** What comes of a render that failed. */
AudioRenderResult failedRender (const juce::String& error);

/** Renders all tracks of a version and adds them up, all at the sample rate of the first one that holds the whole range of
    hearing, or else at the highest of them.
    @param progress hears of one step for each track; the last one belongs to whoever writes the file
*/
AudioRenderResult renderMixCore (const ExportInputs& inputs,
                                 juce::AudioBuffer<float>& mix,
                                 double& sampleRate,
                                 const CancelFlag& cancelled = {},
                                 const ExportProgress& progress = {});
