#pragma once

#include "Exporting/ExportOutcome.h"
#include "Exporting/ExportedVersion.h"
#include "Rendering/MixRender.h"

/** Renders a version into a file and logs how it went. It needs no window.
    @param trackZip an archive with a file for each track, in place of the whole mix
*/
ExportOutcome exportAudio (const ExportedVersion& version,
                           bool trackZip,
                           const juce::File& target,
                           const CancelFlag& cancelled = {},
                           const ExportProgress& progress = {});

/** What became of a render, in lines. */
juce::String exportSummaryText (const juce::File& target, const AudioRenderResult& result);

/** Tells by how much samples are above full scale; empty when none is. */
juce::String clippingText (float peak);
