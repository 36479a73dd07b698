#include "Editors/QvxSettingsWindow.h"

#include "Editors/QvxSettingsRow.h"
#include "Support/TestMouse.h"
#include "UI/Editors/ExampleSettings.h"

#include <gtest/gtest.h>

namespace
{
struct QvxSettingsWindowTest : testing::Test
{
    QvxSettingsWindowTest()
    {
        settings.setSize (1200, 800);
        settings.setPages (exampleSettings(), {});
        settings.setOpen (true, false);
        settings.onRowAction = [this] (int page, int group, int row)
        {
            reported = juce::String (page) + "/" + juce::String (group) + "/" + juce::String (row);
            used = settings.getRowSpec (page, group, row);
        };
    }

    /** The visible part of a type that explains itself with this tooltip. */
    template <typename Part>
    static Part* find (juce::Component& parent, const juce::String& tooltip)
    {
        for (auto* child : parent.getChildren())
        {
            if (auto* part = dynamic_cast<Part*> (child); part != nullptr && part->getTooltip() == tooltip)
                return part;
            if (auto* part = find<Part> (*child, tooltip))
                return part;
        }
        return nullptr;
    }

    QvxSettingsWindow settings;
    TestMouse mouse { settings };
    juce::String reported;
    QvxSettingsRowSpec used;
};
} // namespace

TEST_F (QvxSettingsWindowTest, ReportsEveryUsedControlWithWhatItShows)
{
    // A group without rows stands between the two: places count it all the same.
    mouse.click (*find<QvxButton> (settings, "Choose Deutsch for Interface language"));
    EXPECT_EQ (reported, "0/2/0");
    EXPECT_EQ (used.selectedIndex, 2);

    mouse.click (*find<QvxSwitch> (settings, "Switch Tooltips on or off"));
    EXPECT_EQ (reported, "0/0/1");
    EXPECT_FALSE (used.switchOn);

    find<QvxDropdown> (settings, "Choose the value for Interface scale")->setSelectedIndex (2, true);
    EXPECT_EQ (reported, "0/0/0");
    EXPECT_EQ (used.selectedIndex, 2);

    settings.showPage (1);
    find<QvxSlider> (settings, "Drag to change Preview volume")->setValue (0.25, juce::sendNotificationSync);
    EXPECT_EQ (reported, "1/0/0");
    EXPECT_EQ (used.sliderPosition, 0.25f);

    settings.showPage (99);
    EXPECT_EQ (settings.getCurrentPage(), 2);
    mouse.click (*find<QvxButton> (settings, "Press this button to copy"));
    EXPECT_EQ (reported, "2/1/0");
    EXPECT_EQ (used.key, "Contact");
}

TEST_F (QvxSettingsWindowTest, KeepsWhatTheUserSetWhileAnotherPageIsShown)
{
    mouse.click (*find<QvxSwitch> (settings, "Switch Tooltips on or off"));
    settings.showPage (1);
    settings.setRowValueText (1, 0, 0, "-9.0 dB");
    settings.setRowValueText (0, 0, 0, "not on this page");
    EXPECT_FALSE (settings.getRowSpec (0, 0, 1).switchOn);

    settings.showPage (0);
    EXPECT_FALSE (settings.getRowSpec (0, 0, 1).switchOn);
    EXPECT_EQ (settings.getRowSpec (1, 0, 0).valueText, "-9.0 dB");
    EXPECT_EQ (settings.getRowSpec (0, 1, 0).key, "") << "the group is empty";
    EXPECT_EQ (settings.getRowSpec (3, -1, 7).key, "");

    // Fewer pages than the one in sight.
    settings.showPage (2);
    settings.setPages ({}, { exampleSettings().front() });
    EXPECT_EQ (settings.getCurrentPage(), 0);
    EXPECT_TRUE (settings.getRowSpec (0, 0, 1).switchOn);
    settings.setPages ({}, {});
    settings.showPage (1);
    EXPECT_EQ (settings.getRowSpec (0, 0, 0).key, "");
}

TEST (QvxSettingsRow, IsAsHighAsItsTextsNeedBesideTheControl)
{
    const juce::String sentence = "Keeps decoded stems on disk so that a folder you load again is ready at once.";
    const auto heightAt = [&sentence] (int width, bool hasControl)
    {
        QvxSettingsRow row;
        row.setTexts ("Track cache", sentence);
        if (hasControl)
            row.setToggle (true);
        row.setSize (width, 100);
        return row.getPreferredHeight();
    };

    const auto sentenceWidth = juce::GlyphArrangement::getStringWidthInt (juce::FontOptions (12.0f), sentence) + 1;
    EXPECT_EQ (heightAt (sentenceWidth + 25, false), 54);
    EXPECT_EQ (heightAt (sentenceWidth + 82, true), 54);
    EXPECT_GT (heightAt (sentenceWidth / 2, false), 54);
    EXPECT_GT (heightAt (sentenceWidth / 2 + 25, true), heightAt (sentenceWidth / 2 + 25, false));
}
