#pragma once

#include "Import/QvxRoleCheckList.h"
#include "Kit/QvxButton.h"
#include "Kit/QvxIconButton.h"

/** The step in which the user checks the roles of the tracks. */
class RoleStep : public juce::Component
{
public:
    RoleStep();

    // The parts that the user acts on; the assistant connects them.
    QvxButton playAllButton;
    QvxIconButton metronomeButton;
    QvxRoleCheckList roleList;

    void setRows (std::vector<RoleCheckRow> rows);
    void setPlayingAll (bool isPlaying);
    bool isPlayingAll() const { return playingAll; }
    void setMetronomeOn (bool isOn);
    bool isMetronomeOn() const { return metronomeOn; }

    /** What is left for the user to check; empty without tracks. */
    juce::String getSummary() const;

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void resized() override;

private:
    void showPlayingAll();

    juce::Viewport viewport;
    bool playingAll = false;
    bool metronomeOn = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (RoleStep)
};
