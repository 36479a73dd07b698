#pragma once

#include "Kit/FocusableButton.h"

/** The coloured button that shows a track's role; a click on it opens a box with all roles to pick from. */
class QvxRoleChip : public FocusableButton
{
public:
    /** Called with the role that the user picked, also when it was the shown one. */
    std::function<void (int)> onRoleChosen;

    /** Only an interactive chip opens the box. */
    bool interactive;

    /** The roles are numbered as in `QuorvexLookAndFeel::Role`. */
    QvxRoleChip (int shownRole, bool isInteractive);

    void setRole (int newRole);

    int getIdealWidth() const;

    /** The width that fits every role. */
    static int getMaxIdealWidth();

    /** What the box shows: a chip for each role. */
    std::unique_ptr<juce::Component> makePicker();

private:
    void clicked() override;
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;
    void pickRole (int pickedRole);

    int role;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxRoleChip)
};
