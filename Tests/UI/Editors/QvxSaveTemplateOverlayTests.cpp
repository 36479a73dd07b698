#include "Editors/QvxSaveTemplateOverlay.h"
#include "Support/MessageLoop.h"
#include "Support/Pictures.h"
#include "UI/Editors/PanelOverArrangement.h"

#include <gtest/gtest.h>

namespace
{
struct QvxSaveTemplateOverlayTest : PanelOverArrangement<QvxSaveTemplateOverlay>, testing::Test
{
    QvxSaveTemplateOverlayTest()
    {
        panel.onSave = [this] (const juce::String& name, const juce::String& genre) { saved.add (name + "/" + genre); };
        panel.onClose = [this] { ++closed; };
        panel.setGenres ({ "Electronic", "Pop", "Afterhours" }, { "electronic", "pop", "genre:3" });
        panel.selectGenre ("genre:3");
        panel.setTemplateName (" Techno (Sunrise) ");
        panel.setSummary ("From Version 2: the section lengths you see on the ruler, 9 sections, 256 bars. Energy and "
                          "shape come from Techno");
        panel.open (false);
    }

    bool press (int keyCode) { return panel.keyPressed (juce::KeyPress (keyCode)); }

    juce::StringArray saved;
    int closed = 0;
};
} // namespace

TEST_F (QvxSaveTemplateOverlayTest, Pictures)
{
    writePicture (screen, "Save template");
    panel.showResult (true, "\"Techno (Sunrise)\", 9 sections over 256 bars");
    writePicture (screen, "Save template, saved");
    panel.showResult (false, "This version is too short for its template's sections.");
    writePicture (screen, "Save template, failed");
    panel.setSummary ({});
    panel.open (false);
    writePicture (screen, "Save template without a summary");
}

TEST_F (QvxSaveTemplateOverlayTest, HandsOverNameAndGenreUntilTheResultShows)
{
    click ("Save template");
    panel.selectGenre ("POP"); // no such key
    EXPECT_TRUE (press (juce::KeyPress::returnKey));
    EXPECT_EQ (saved, juce::StringArray ({ "Techno (Sunrise)/genre:3", "Techno (Sunrise)/genre:3" }));

    panel.setGenres ({ "Electronic", "Pop" }, { "electronic" });
    EXPECT_EQ (panel.getSelectedGenreKey(), "");

    panel.showResult (true, {});
    EXPECT_FALSE (press (juce::KeyPress::returnKey));
    EXPECT_EQ (saved.size(), 2);
}

TEST_F (QvxSaveTemplateOverlayTest, ClosesByItsButtonAndEscapeButNotByAClickBesideIt)
{
    mouse.clickAt (panel, { 50, 50 });
    EXPECT_TRUE (panel.isOpen());

    click ("Cancel");
    EXPECT_TRUE (waitUntil ([&] { return ! panel.isVisible(); }));
    EXPECT_EQ (panel.getSummary(), "");

    panel.open (false);
    panel.showResult (false, {});
    click ("Close");
    panel.open (false);
    EXPECT_TRUE (press (juce::KeyPress::escapeKey));
    EXPECT_EQ (closed, 3);
}
