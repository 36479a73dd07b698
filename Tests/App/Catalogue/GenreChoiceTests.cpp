#include "App/Support/TestWorkspace.h"
#include "Genres/QvxGenreStore.h"
#include "Genres/SectionWords.h"

#include <gtest/gtest.h>

using tarnik::Vocabulary;

static constexpr auto rockPlace = 3;
static constexpr auto firstOwnPlace = 4;

static juce::String storedGenre (const Workspace& workspace)
{
    return readSetting (workspace.services.dataFolder, "sectionVocabulary").toString();
}

TEST (GenreChoice, IsThereAtTheNextStartAndFallsBackWhenItWasDeleted)
{
    const TemporaryFolder home;

    {
        TestWorkspace program (home);
        program.workspace.genreChoice.selectVocabulary (rockPlace);
        EXPECT_EQ (storedGenre (program.workspace), "rock");
    }
    {
        TestWorkspace program (home);
        EXPECT_EQ (program.workspace.choices.genre.vocabulary, Vocabulary::Rock);
        program.workspace.genres.addCustomGenre ("Mine", 1, { "Opening", "Story" });
    }
    {
        TestWorkspace program (home);
        auto& workspace = program.workspace;
        EXPECT_EQ (workspace.genreChoice.genreKey(), "genre:1");
        EXPECT_EQ (workspace.genreChoice.genreMenuPlace(), firstOwnPlace);
        EXPECT_EQ (workspace.choices.genre.vocabulary, Vocabulary::Pop);
        EXPECT_EQ (sectionDisplayWord ("verse"), "Story");
        QvxGenreStore (&workspace.services.library).deleteGenre (1);
    }

    TestWorkspace program (home);
    EXPECT_EQ (program.workspace.genreChoice.genreKey(), "electronic");
    EXPECT_EQ (storedGenre (program.workspace), "electronic");
    EXPECT_EQ (sectionDisplayWord ("verse"), "Verse");
}

TEST (GenreChoice, TheGenreOfTheSongStaysWhileOthersAreEdited)
{
    const TemporaryFolder home;
    TestWorkspace program (home);
    auto& workspace = program.workspace;
    workspace.genres.addCustomGenre ("Song", 3, { "Riff" });
    workspace.genres.addCustomGenre ("Other", 0, { "Hum" });
    workspace.genreChoice.restoreGenre ("genre:1"); // as a session does

    workspace.genres.saveCustomGenreEdit (1, "Another", 0, { "Hum" });
    EXPECT_EQ (workspace.genreChoice.genreKey(), "genre:1");
    EXPECT_EQ (workspace.choices.genre.vocabulary, Vocabulary::Rock);
    EXPECT_EQ (storedGenre (workspace), "genre:2");

    workspace.genreChoice.selectVocabulary (firstOwnPlace + 2);
    EXPECT_EQ (workspace.genreChoice.genreKey(), "genre:1");
    EXPECT_TRUE (workspace.view.genreEditor.isOpen());
}

TEST (GenreChoice, AReportRunCanNameABuiltInGenre)
{
    const TemporaryFolder home;
    TestWorkspace program (home);
    auto& choice = program.workspace.genreChoice;

    EXPECT_TRUE (choice.applyReportVocabulary (" HipHop "));
    EXPECT_EQ (choice.genreKey(), "hiphop");

    for (const auto* unknown : { "", "jazz", "genre:1" })
        EXPECT_FALSE (choice.applyReportVocabulary (unknown)) << unknown;
    EXPECT_EQ (choice.genreKey(), "hiphop");
}
