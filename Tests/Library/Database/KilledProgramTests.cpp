#include "Library/Database/OldLibraries.h"
#include "Library/Database/SecondProgram.h"
#include "Support/CapturedLog.h"
#include "Support/TemporaryFolder.h"
#include "Templates/QvxTemplateStore.h"

/** How often SQLite may still write before the program dies. */
static int writesLeft = 0;

/** Stands in for the system's own function. The last write gets only half of its bytes into the file. */
static ssize_t writeOrDie (int file, const void* bytes, size_t count, off_t offset)
{
    if (--writesLeft > 0)
        return pwrite (file, bytes, count, offset);

    [[maybe_unused]] const auto half = pwrite (file, bytes, count / 2, offset);
    return kill (getpid(), SIGKILL);
}

/** Runs the work in a program that dies at the first write to the library, then at a later one, and so on until the work
    survives. `prepare` comes before each run, `check` sees what it left. */
static void dieAtEveryWrite (int step,
                             const std::function<void()>& prepare,
                             const std::function<bool()>& work,
                             const std::function<void()>& check)
{
    int deaths = 0;
    for (auto survived = false; ! survived && ! testing::Test::HasFailure();)
    {
        const auto lastWrite = 1 + deaths * step;
        SCOPED_TRACE (lastWrite);
        prepare();
        SecondProgram program (
            [&]
            {
                writesLeft = lastWrite;
                auto* const files = sqlite3_vfs_find (nullptr);
                for (const auto* name : { "pwrite", "pwrite64" })
                    files->xSetSystemCall (files, name, reinterpret_cast<sqlite3_syscall_ptr> (writeOrDie));
                return work();
            });
        survived = program.succeeds();
        check();
        deaths += survived ? 0 : 1;
    }
    EXPECT_GT (deaths, 10);
}

/** A template that fills many pages of the file with one letter. */
static tarnik::TemplateRecord templateOf (char letter)
{
    tarnik::TemplateRecord record;
    record.sections.resize (10, { .key = std::string (20000, letter), .bars = 8 });
    return record;
}

TEST (KilledProgram, LeavesATemplateAsItWasBeforeOrAfterAWrite)
{
    CapturedLog log;
    TemporaryFolder folder;
    const auto file = folder.file ("Quorvex.db");
    {
        QvxLibraryDatabase library;
        ASSERT_TRUE (library.openLibraryDatabase (file));
        ASSERT_EQ (QvxTemplateStore (&library).insertTemplate ("a", templateOf ('a'), {}, {}, false, {}), 1);
    }

    const auto writeOften = [&]
    {
        QvxLibraryDatabase library;
        library.openLibraryDatabase (file);
        for (const auto letter : { 'b', 'c', 'd', 'e' })
            QvxTemplateStore (&library).updateTemplate (1, juce::String::charToString (letter), templateOf (letter));
        return true;
    };
    const auto expectOneWholeTemplate = [&]
    {
        QvxLibraryDatabase library;
        ASSERT_TRUE (library.openLibraryDatabase (file)) << library.lastError();
        const auto templates = QvxTemplateStore (&library).listTemplates();
        ASSERT_EQ (templates.size(), 1u);
        const auto& [id, record] = std::tie (templates[0].id, templates[0].record);
        EXPECT_EQ (record.sections.size(), 10u);
        for (const auto& section : record.sections)
            EXPECT_TRUE (section.key == std::string (20000, record.name[0])) << record.name << section.key[0];
    };
    dieAtEveryWrite (
        31,
        [] {},
        writeOften,
        expectOneWholeTemplate);
}

TEST (KilledProgram, LeavesAnOldLibraryThatCanStillBeLifted)
{
    CapturedLog log;
    TemporaryFolder folder;
    const auto original = folder.file ("original.db");
    PlainConnection (original).run (version3);
    const auto before = allRows (original);
    const auto file = folder.file ("db/Quorvex.db");

    const auto putOldLibraryBack = [&]
    {
        file.getParentDirectory().deleteRecursively();
        file.getParentDirectory().createDirectory();
        original.copyFileTo (file);
    };
    const auto lift = [&]
    {
        QvxLibraryDatabase library;
        const auto opened = library.openLibraryDatabase (file);
        EXPECT_TRUE (opened) << library.lastError();
        return opened;
    };
    const auto expectAllInTheNewForm = [&]
    {
        ASSERT_TRUE (lift());
        EXPECT_EQ (PlainConnection (file).rows ("SELECT name, bars FROM template_sections"),
                   "altintro|16 drop|32 Hook|8 chorus|16");
        EXPECT_EQ (allRows (file.getSiblingFile ("Quorvex.db.vor-fassung-3.backup")), before);
    };
    dieAtEveryWrite (8, putOldLibraryBack, lift, expectAllInTheNewForm);
}

TEST (TwoPrograms, WaitForEachOtherAndLoseNoRow)
{
    const auto storeMuch = [] (const juce::File& file, const juce::String& name)
    {
        QvxLibraryDatabase library;
        auto succeeded = library.openLibraryDatabase (file);
        tarnik::TemplateRecord record;
        record.sections.resize (2, { .key = "drop", .bars = 8 });
        for (int number = 0; number < 20 && succeeded; ++number)
            succeeded = library.rememberStemFolder (name + juce::String (number)) > 0
                        && QvxTemplateStore (&library).insertTemplate (name, record, {}, {}, false, {}) > 0;

        EXPECT_TRUE (succeeded) << library.lastError();
        return succeeded;
    };

    CapturedLog log;
    for (int round = 0; round < 10 && ! testing::Test::HasFailure(); ++round)
    {
        SCOPED_TRACE (round);
        TemporaryFolder folder;
        const auto file = folder.file ("Quorvex.db");
        const auto isOld = round % 2 == 0;
        if (isOld)
            PlainConnection (file).run (version3);

        SecondProgram one ([&] { return storeMuch (file, "one"); });
        SecondProgram other ([&] { return storeMuch (file, "other"); });
        EXPECT_TRUE (one.succeeds());
        EXPECT_TRUE (other.succeeds());

        PlainConnection result (file);
        EXPECT_EQ (result.rows ("SELECT COUNT(*) FROM stem_folders WHERE folder_path LIKE 'o%'"), "40");
        EXPECT_EQ (result.rows ("SELECT COUNT(*) FROM templates JOIN template_sections ON template_id = templates.id "
                                "WHERE templates.name LIKE 'o%'"),
                   "80");
        if (isOld)
        {
            PlainConnection copy (folder.file ("Quorvex.db.vor-fassung-3.backup"));
            EXPECT_EQ (copy.rows ("PRAGMA user_version"), "3");
        }
    }
}
