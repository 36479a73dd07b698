#pragma once

#include "Plan/QvxExportPlan.h"

/** A clip that a Logic project plays, and the file that it plays. */
struct LogicClip
{
    QvxExportPlan::Clip clip;
    juce::File file;
};

/** The clips of a plan that a Logic project can play. The others get a warning. */
std::vector<LogicClip> filterLogicClips (const QvxExportPlan& plan, juce::StringArray& warnings);

/** Numbers the tracks that have clips from 1 on, in the order of the plan. */
std::map<int, int> assignTrackSlots (const std::vector<LogicClip>& clips);
