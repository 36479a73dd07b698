#pragma once

#include <JuceHeader.h>

class Workspace;

/** Shows the song as it arrived and then each card, as a user would, and tells what can be seen and heard of them. The last
    card stays shown. */
juce::var reportVersions (Workspace& workspace);

/** The same of what the section ruler says. */
void reportRulerFields (Workspace& workspace, const juce::var& entry);

/** The bars at which the shown card's template wants another energy than in the bar before. */
juce::String templateCurveJumps (const Workspace& workspace);

/** The depth of breakdowns that the shown version was built with. */
juce::String shownDepth (const Workspace& workspace);

juce::String joinIntegers (const std::vector<int>& numbers);
