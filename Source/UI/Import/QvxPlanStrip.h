#pragma once

#include "Kit/ViewRecords.h"

/** A plan as a strip of blocks, one for each section, as wide as the section is long. */
class QvxPlanStrip : public juce::Component
{
public:
    void setPlan (TemplatePlan newPlan);
    static int getPreferredHeight();

    void paint (juce::Graphics& g) override;

private:
    juce::Rectangle<int> getBlock (int section) const;
    void paintBlock (juce::Graphics& g, int section) const;

    TemplatePlan plan;
};
