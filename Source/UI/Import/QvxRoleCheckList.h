#pragma once

#include "Kit/QvxMiniToggle.h"
#include "Kit/QvxRoleChip.h"

/** One track in the list of roles. */
struct RoleCheckRow
{
    juce::String name;
    int role = 0; ///< as `QuorvexLookAndFeel::Role` numbers them
    std::vector<float> levels; ///< for each bar, 0 to 1
    bool confident = true; ///< false where the role is a guess that may be wrong
};

/** The tracks with the roles that were found for them. The user can correct a role, and mute or solo tracks to hear which
    one it is. */
class QvxRoleCheckList : public juce::Component
{
public:
    std::function<void (int, int)> onRoleChanged; ///< with a row and its new role
    std::function<void (int, bool)> onMuteChanged; ///< with a row and whether it is muted now
    std::function<void (int)> onSoloChanged; ///< with the row that plays alone now, or -1

    /** Shows other tracks, none of them muted or alone. */
    void setRows (std::vector<RoleCheckRow> newRows);

    /** Shows which tracks are silent and which are solo, as another screen may have left them. */
    void setMutesAndSolos (const std::vector<bool>& mutes, const std::vector<bool>& solos);
    const std::vector<RoleCheckRow>& getRows() const { return rows; }

    /** Without controls the list can only be read. */
    void setControlsShown (bool shouldBeShown);

    int uncertainCount() const;
    juce::String firstUncertainName() const;
    int preferredHeight() const;

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    /** What a row can be changed with. */
    struct Controls
    {
        QvxRoleChip chip;
        QvxMiniToggle mute { "mute", QvxMiniToggle::Kind::label, "M" };
        QvxMiniToggle solo { "solo", QvxMiniToggle::Kind::label, "S" };
    };

    std::unique_ptr<Controls> makeControls (int row);
    void chooseRole (int row, int role);
    void toggleSolo (int row);

    void paintRow (juce::Graphics& g, const RoleCheckRow& row, juce::Rectangle<int> area) const;
    void paintLevels (juce::Graphics& g, const RoleCheckRow& row, juce::Rectangle<int> area) const;

    std::vector<RoleCheckRow> rows;
    std::vector<std::unique_ptr<Controls>> controls; ///< one for each row
    bool controlsShown = true;
};
