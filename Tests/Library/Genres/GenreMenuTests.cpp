#include "Genres/GenreMenu.h"

#include "Genres/BuiltInGenres.h"

using tarnik::Vocabulary;

static const std::vector<CustomGenre> customGenres {
    { .id = 4, .key = "genre:4", .name = "Swing", .borrowed = "rock", .words = { { "intro", "Anfang" } } },
    { .id = 9, .key = "genre:9", .name = "Schlager", .borrowed = "pop", .words = {} },
};

TEST (BuiltInGenres, ReadAnythingUnknownAsElectronic)
{
    EXPECT_EQ (builtInGenreKey (static_cast<Vocabulary> (7)), "electronic");
    EXPECT_EQ (builtInGenreIndex (static_cast<Vocabulary> (7)), 0);
    EXPECT_EQ (builtInGenreIdAt (4), Vocabulary::Electronic);
    EXPECT_EQ (builtInGenreIdAt (-1), Vocabulary::Electronic);
    EXPECT_EQ (builtInGenreIdAt (3), Vocabulary::Rock);
    EXPECT_EQ (builtInGenreIdForKey ("Rock"), Vocabulary::Electronic);
    EXPECT_EQ (builtInGenreIdForKey ("hiphop"), Vocabulary::HipHop);
    EXPECT_EQ (builtInTemplateKeyAt (1, Vocabulary::Pop), "pop2");
    EXPECT_EQ (builtInTemplateKeyAt (2, Vocabulary::Pop), "");
}

TEST (BuiltInGenres, NameEverySectionWordOnce)
{
    EXPECT_EQ (allBuiltInSectionWords().joinIntoString (", "),
               "Intro, Intro (no beat), Buildup, Drop, Breakdown, Cooldown, Bridge, Outro, Outro (no beat), Verse, "
               "Pre-Chorus, Chorus, Solo");
}

TEST (BuiltInGenres, ExplainATempo)
{
    EXPECT_EQ (genreGuessText (127.5, Vocabulary::Electronic), "Guessed Electronic: 128 BPM is close to Mainstage.");
    EXPECT_EQ (genreGuessText (126.5, Vocabulary::Electronic), "Guessed Electronic: 126 BPM is close to Techno.");
    EXPECT_EQ (genreGuessText (60, Vocabulary::HipHop),
               "Guessed Hip-Hop: no template is near 60 BPM. The genre only picks the words.");
}

TEST (GenreMenu, KnowsWhatStandsAtEachPlace)
{
    using Kind = GenreMenuChoice::Kind;
    struct Case
    {
        int place;
        Kind kind;
        int index;
    };
    for (const auto& [place, kind, index] : { Case { -1, Kind::Editor, -1 },
                                              Case { 3, Kind::BuiltIn, 3 },
                                              Case { 4, Kind::Custom, 0 },
                                              Case { 5, Kind::Custom, 1 },
                                              Case { 6, Kind::Editor, -1 } })
    {
        const auto choice = vocabularyMenuPlace (place, 4, 2);
        EXPECT_EQ (choice.kind, kind) << place;
        EXPECT_EQ (choice.index, index) << place;
    }
    EXPECT_EQ (customGenreMenuPlace (customGenres, "genre:9", 4), 5);
    EXPECT_EQ (customGenreMenuPlace (customGenres, "", 4), -1);

    const auto lists = genreChoiceLists (customGenres);
    EXPECT_EQ (lists.labels.joinIntoString (" "), "Electronic Pop Hip-Hop Rock Swing Schlager");
    EXPECT_EQ (lists.keys.joinIntoString (" "), "electronic pop hiphop rock genre:4 genre:9");
}

TEST (GenreMenu, KnowsWhatTheGenreOfATemplateMeans)
{
    const auto swing = templateGenreInfo ("genre:4", customGenres);
    EXPECT_TRUE (swing.known && swing.custom);
    EXPECT_EQ (swing.label, "Swing");
    EXPECT_EQ (swing.vocabulary, Vocabulary::Rock);
    EXPECT_EQ (swing.words[0].word, "Anfang");

    const auto rock = templateGenreInfo ("rock", customGenres);
    EXPECT_TRUE (rock.known && ! rock.custom);
    EXPECT_EQ (rock.label, "Rock");
    EXPECT_EQ (rock.vocabulary, Vocabulary::Rock);

    for (const auto* unknown : { "", "Rock", "genre:5" })
        EXPECT_FALSE (templateGenreInfo (unknown, customGenres).known) << unknown;
}

TEST (UserGenreKeys, ReadTheNumberBehindTheWord)
{
    struct Case
    {
        const char* key;
        juce::int64 id;
    };
    for (const auto& [key, id] : { Case { "genre:12", 12 },
                                   Case { "genre:12abc", 12 },
                                   Case { "genre: 7", 7 },
                                   Case { "genre:", 0 },
                                   Case { "genre:99999999999999999999", 0 },
                                   Case { "user:12", 0 } })
        EXPECT_EQ (userGenreId (key), id) << key;

    EXPECT_TRUE (isUserGenreKey ("genre:"));
    EXPECT_FALSE (isUserGenreKey ("genre"));
}
