#include "Versions/QvxVersionBar.h"

#include "Support/MessageLoop.h"
#include "Support/Pictures.h"
#include "Support/TestMouse.h"
#include "UI/Arrange/ExampleCards.h"
#include "UI/Kit/InstalledLook.h"

#include <gtest/gtest.h>

static constexpr int shelfHeight = 68;

TEST (QvxVersionBar, BringsTheChosenCardAndTheTileIntoSight)
{
    const InstalledLook look;
    QvxVersionBar shelf;
    shelf.setSize (1440, shelfHeight);
    shelf.setCompareAvailable (true);
    shelf.setCards (exampleCards());
    shelf.selectCard (2, false);
    writePicture (shelf, "Version shelf");
    EXPECT_TRUE (shelf.getLocalBounds().contains (shelf.getCardBounds (2)));

    shelf.setCompareOn (true);
    shelf.setSize (1024, shelfHeight);
    shelf.scrollToCard (11);
    shelf.setHighlightedCards ({ false, false, false, false, false, false, false, false, false, false, true });
    writePicture (shelf, "Version shelf, comparing");
    EXPECT_TRUE (shelf.isScrollBarVisible());
    EXPECT_TRUE (shelf.getLocalBounds().contains (shelf.getTileBounds()));
}

TEST (QvxVersionBar, OnlyAVersionCanBeCompared)
{
    QvxVersionBar shelf;
    shelf.setSize (1440, shelfHeight);
    shelf.setCards (exampleCards (4));
    juce::StringArray reported;
    shelf.onVersionChosen = [&] (int index) { reported.add ("card " + juce::String (index)); };
    shelf.onCompareChanged = [&] (bool on) { reported.add (on ? "compare" : "don't compare"); };

    TestMouse mouse (shelf);
    const juce::Point<int> label { 1400, 34 }, toggle { 1320, 34 };
    const auto clickCard = [&] (int index) { mouse.clickAt (shelf, shelf.getCardBounds (index).getCentre()); };

    clickCard (1);
    mouse.clickAt (shelf, label); // there is nothing to compare yet
    shelf.setCompareAvailable (true);
    mouse.clickAt (shelf, label);
    mouse.clickAt (shelf, toggle);
    mouse.clickAt (shelf, toggle);
    clickCard (0);
    EXPECT_FALSE (shelf.isCompareOn());
    mouse.clickAt (shelf, toggle);
    EXPECT_EQ (reported, juce::StringArray ({ "card 1", "compare", "don't compare", "compare", "card 0" }));

    reported.clear();
    shelf.selectCard (3, false);
    shelf.setCards (exampleCards (2));
    EXPECT_EQ (shelf.getSelectedIndex(), 1);
    shelf.setCards ({});
    EXPECT_EQ (shelf.getSelectedIndex(), 0);
    EXPECT_FALSE (shelf.isTileEnabled());
    EXPECT_TRUE (reported.isEmpty());
}

TEST (QvxVersionBar, ADeletedCardFadesAndMayTakeTheShelfWithIt)
{
    QvxVersionBar shelf;
    shelf.setSize (1440, shelfHeight);
    shelf.setCards (exampleCards (4));
    std::vector<int> deleted, chosen;
    shelf.onVersionChosen = [&] (int index) { chosen.push_back (index); };
    shelf.onDeleteVersion = [&] (int index)
    {
        deleted.push_back (index);
        shelf.setCards (exampleCards (shelf.getNumCards() - 1));
    };

    TestMouse mouse (shelf);
    const auto cross = [&] (int index)
    { return shelf.getCardBounds (index).getTopRight() + juce::Point<int> (-11, 11); };
    const auto letFade = [] { runMessageLoop (250); };
    const auto waitForDeleted = [&] (size_t count) { return waitUntil ([&] { return deleted.size() == count; }); };

    // A drag that ends on the cross does nothing.
    mouse.moveTo (shelf, cross (2));
    mouse.press();
    mouse.moveTo (shelf, cross (2) - juce::Point<int> (40, 0));
    mouse.moveTo (shelf, cross (2));
    mouse.release();
    letFade();
    EXPECT_TRUE (deleted.empty() && chosen.empty());

    mouse.clickAt (shelf, cross (2));
    EXPECT_TRUE (deleted.empty());
    EXPECT_TRUE (waitForDeleted (1));

    mouse.clickAt (shelf, cross (1));
    EXPECT_TRUE (waitForDeleted (2));
    EXPECT_EQ (deleted, std::vector<int> ({ 2, 1 }));

    // The last version stays: its card has no cross, and a click there shows the version.
    mouse.clickAt (shelf, cross (1));
    letFade();
    EXPECT_EQ (deleted.size(), 2u);
    EXPECT_EQ (chosen, std::vector<int> { 1 });
}

TEST (QvxVersionBar, TheArrowsBringCardsIntoSightUntilTheEnd)
{
    QvxVersionBar shelf;
    shelf.setSize (640, shelfHeight);
    shelf.setCards (exampleCards());
    std::vector<QvxEdgeArrow*> arrows;
    for (auto* child : shelf.getChildren())
        if (auto* arrow = dynamic_cast<QvxEdgeArrow*> (child))
            arrows.push_back (arrow);

    TestMouse mouse (shelf);
    for (auto right : { true, false })
    {
        int steps = 0;
        for (; shelf.isEdgeArrowVisible (right) && steps < 20; ++steps)
            mouse.click (*arrows[right]);
        EXPECT_EQ (shelf.getScrollPosition(), right ? shelf.getMaxScroll() : 0);
        EXPECT_GT (steps, 5);
        EXPECT_LT (steps, 20);
    }

    shelf.setSize (1024, shelfHeight);
    shelf.scrollToCard (11); // brings the tile along
    EXPECT_EQ (shelf.getScrollPosition(), shelf.getMaxScroll());
    shelf.scrollToCard (4);
    EXPECT_GE (shelf.getCardBounds (4).getX(), arrows[0]->getRight());
}

TEST (QvxVersionBar, FollowsTheLanguageOfTheInterface)
{
    QvxVersionBar shelf;
    shelf.setSize (1440, shelfHeight);

    juce::LocalisedStrings::setCurrentMappings (new juce::LocalisedStrings (
        "\"Ctrl+Z brings back the previous cards\" = \"Mit Ctrl+Z kommen die Karten wieder\"",
        false));
    shelf.refreshTexts();
    juce::LocalisedStrings::setCurrentMappings (nullptr);
    EXPECT_TRUE (shelf.getTileTooltip().endsWith ("Mit Ctrl+Z kommen die Karten wieder"));
}

TEST (QvxMoreVersionsTile, EachPartOfTheTileAnswersForItself)
{
    QvxMoreVersionsTile tile;
    tile.setSize (QvxMoreVersionsTile::tileWidth, 52);
    juce::StringArray reported;
    tile.onSimilar = [&] { reported.add ("similar"); };
    tile.onWild = [&] { reported.add ("wild"); };
    tile.onStartOver = [&] { reported.add ("start over"); };

    TestMouse mouse (tile);
    const auto clickBothHalves = [&]
    {
        for (auto x : { 156, 157, 313 })
            mouse.clickAt (tile, { x, 26 });
    };
    clickBothHalves(); // nothing to roll from yet
    tile.setHasCards (true);
    clickBothHalves();
    tile.setSimilarExhausted (true);
    clickBothHalves();
    EXPECT_EQ (reported, juce::StringArray ({ "similar", "wild", "wild", "wild", "wild" }));

    reported.clear();
    mouse.doubleClick (tile);
    EXPECT_EQ (reported, juce::StringArray ({ "wild", "wild" })) << "whoever is quick gets as many versions as clicks";

    tile.setVariableLength (true);
    juce::String available;
    const auto menu = tile.makeMenu();
    for (juce::PopupMenu::MenuItemIterator items (menu); items.next();)
        if (items.getItem().isEnabled && ! items.getItem().isSeparator)
            available << items.getItem().text.upToFirstOccurrenceOf (" ", false, false) << ";";
    EXPECT_EQ (available, "Choose;Start;");

    tile.setVersionLimit (20);
    EXPECT_TRUE (tile.getTooltip().startsWith ("20 versions is the most."));
}
