#include "Genres/QvxGenreStore.h"

#include "Support/CapturedLog.h"
#include "Support/TemporaryFolder.h"

class QvxGenreStoreTest : public testing::Test
{
protected:
    void SetUp() override { ASSERT_TRUE (library.openLibraryDatabase (folder.file ("Quorvex.db"))); }

    /** All genres with their words, as "name (borrowed): key word, key word". */
    juce::String genres() const
    {
        juce::StringArray all;
        for (const auto& genre : store.listCustomGenres())
        {
            juce::StringArray words;
            for (const auto& [key, word] : genre.words)
                words.add (key + " " + word);
            all.add (genre.name + " (" + genre.borrowed + "): " + words.joinIntoString (", "));
        }
        return all.joinIntoString ("; ");
    }

    CapturedLog log;
    TemporaryFolder folder;
    QvxLibraryDatabase library;
    QvxGenreStore store { &library };
    juce::String message;
};

TEST_F (QvxGenreStoreTest, GivesEachWordTheNextPlaceOfTheBorrowedGenre)
{
    EXPECT_EQ (store.addGenre (" Schlager ", "electronic", { " Anfang ", "", "Ohne Beat" }, message), 1);
    EXPECT_EQ (store.addGenre ("Swing", "rock", { "Drop", "drop" }, message), 2);
    EXPECT_EQ (genres(),
               "Schlager (electronic): intro Anfang, altintro Ohne Beat; Swing (rock): intro Drop, verse drop");
    EXPECT_EQ (store.listCustomGenres()[0].key, "genre:1");

    EXPECT_TRUE (store.updateGenre (1, "Schlager 2", "pop", { "Ohne Beat", "Anfang" }, message)) << message;
    EXPECT_TRUE (store.renameGenre (2, " Big Band "));
    EXPECT_FALSE (store.renameGenre (2, " "));
    EXPECT_EQ (genres(), "Schlager 2 (pop): intro Ohne Beat, verse Anfang; Big Band (rock): intro Drop, verse drop");

    EXPECT_TRUE (store.deleteGenre (2));
    EXPECT_EQ (log.lines.joinIntoString ("\n"),
               "Genres | update | id 1 | Schlager 2 | borrows pop | 2 words\n"
               "Genres | rename | id 2 | Big Band | ok\n"
               "Genres | delete | id 2 | ok, words removed by cascade");
}

TEST_F (QvxGenreStoreTest, TellsWhyAGenreIsRefused)
{
    struct Case
    {
        juce::String name;
        juce::String borrowed;
        juce::StringArray words;
        juce::String message;
    };
    for (const auto& refused :
         { Case { " ", "pop", { "a" }, "A genre needs a name." },
           Case { "x", "Pop", { "a" }, "\"Pop\" is not a built-in genre to borrow from." },
           Case { "x", "pop", { " ", "" }, "A genre needs at least one section name." },
           Case { "x",
                  "pop",
                  { "a", "b", "c", "b", "a" },
                  "\"a\" is used twice. Each place needs its own word, or the two cannot be told apart later." },
           Case { "x",
                  "electronic",
                  juce::StringArray::fromTokens ("1 2 3 4 5 6 7 8 9 10", false),
                  "That genre has 9 places to borrow, and you gave 10 names." } })
    {
        EXPECT_EQ (store.addGenre (refused.name, refused.borrowed, refused.words, message), 0);
        EXPECT_EQ (message, refused.message);
    }

    EXPECT_FALSE (store.updateGenre (0, "x", "pop", { "a" }, message));
    EXPECT_EQ (message, "That genre is not in the library.");
    EXPECT_FALSE (store.updateGenre (7, "x", "pop", { "a" }, message));
    EXPECT_EQ (message, "The library refused the write.");

    juce::LocalisedStrings::setCurrentMappings (
        new juce::LocalisedStrings (R"("The library refused the write." = "Refus")", false));
    EXPECT_FALSE (store.updateGenre (7, "x", "pop", { "a" }, message));
    EXPECT_EQ (message, "Refus");
    juce::LocalisedStrings::setCurrentMappings (nullptr);

    library.close();
    EXPECT_EQ (store.addGenre ("x", "pop", { "a" }, message), 0);
    EXPECT_EQ (message, "The library is not open.");
}
