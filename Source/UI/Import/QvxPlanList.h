#pragma once

#include "Kit/ViewRecords.h"

/** A plan as a list: number, word, length and bars of each section. */
class QvxPlanList : public juce::Component
{
public:
    void setRows (TemplatePlan plan);
    int getPreferredHeight() const;

    void paint (juce::Graphics& g) override;

private:
    std::vector<PlanRow> sections;
};
