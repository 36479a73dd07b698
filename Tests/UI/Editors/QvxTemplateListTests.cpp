#include "Editors/QvxTemplateList.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

namespace
{
QvxTemplateEntry entry (const juce::String& key, const juce::String& genre = {}, bool builtIn = true)
{
    return { key, key, builtIn, {}, genre, {}, 64, false, {} };
}

struct QvxTemplateListTest : testing::Test
{
    QvxTemplateListTest()
    {
        list.setSize (240, 300);
        list.setTemplates ({ entry ("own", " Pop ", false),
                             entry ("special", "Mine", false),
                             entry ("rock", "Rock"),
                             entry ("pop", "Pop"),
                             entry ("plain") });
        list.onTemplateClicked = [this] (const juce::String& key) { clicked.add (key); };
    }

    /** The templates that stand at these heights. */
    juce::String templatesAt (std::initializer_list<int> heights)
    {
        clicked.clear();
        for (auto y : heights)
            mouse.clickAt (list, { 100, y });
        return clicked.joinIntoString (" ");
    }

    QvxTemplateList list;
    TestMouse mouse { list };
    juce::StringArray clicked;
};
} // namespace

TEST_F (QvxTemplateListTest, GroupsByGenreWithOwnTemplatesFirstAndOwnGenresLast)
{
    EXPECT_EQ (templatesAt ({ 48, 102, 130, 184, 238, 270 }), "rock own pop plain special");
}

TEST_F (QvxTemplateListTest, FoldsGroupsByClickAndForTheCurrentGenre)
{
    constexpr int rockHeader = 21;
    EXPECT_EQ (templatesAt ({ rockHeader, 74 }), "own");

    list.setCurrentGenre ("Mine");
    EXPECT_EQ (templatesAt ({ 74, 102, 182 }), "own pop special");

    EXPECT_EQ (templatesAt ({ rockHeader, 48 }), "rock");
    list.setCurrentGenre ("Mine"); // nothing new: the user's folding stays
    EXPECT_EQ (templatesAt ({ 48 }), "rock");
}

TEST_F (QvxTemplateListTest, BringsTheSelectionIntoSight)
{
    list.setSize (240, 100);
    list.select ("special");
    EXPECT_EQ (templatesAt ({ 78 }), "special");
    list.select ("rock");
    EXPECT_EQ (templatesAt ({ 22 }), "rock");
    mouse.turnWheel (-1.0f);
    EXPECT_EQ (templatesAt ({ 46 }), "own");
}

TEST_F (QvxTemplateListTest, AlwaysSelectsATemplateThatIsThere)
{
    list.select ("plain");
    list.setTemplates ({ entry ("plain"), entry ("new") });
    EXPECT_EQ (list.getSelectedKey(), "plain");
    list.setTemplates ({ entry ("new") });
    EXPECT_EQ (list.getSelectedKey(), "new");
    list.setTemplates ({});
    EXPECT_EQ (list.getSelectedKey(), "");
    EXPECT_EQ (list.selectedEntry(), nullptr);
}
