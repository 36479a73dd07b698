#pragma once

#include "Plan/QvxExportPlan.h"

/** Makes the element of a clip.
    @param clipTemplate any clip of a Live set
    @param setFolder    where the set will lie
*/
std::unique_ptr<juce::XmlElement> makeAbletonClip (const juce::XmlElement& clipTemplate,
                                                   const QvxExportPlan& plan,
                                                   const QvxExportPlan::Clip& clip,
                                                   int clipId,
                                                   const juce::File& setFolder);
