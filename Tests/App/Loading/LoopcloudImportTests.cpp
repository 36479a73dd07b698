#include "LoadingSubjects.h"
#include "Loopcloud/QvxLcSources.h"
#include "Loopcloud/SessionFolder.h"
#include "Support/WavFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace
{
class LoopcloudImportTest : public LoadingSubjects
{
protected:
    LoopcloudImportTest() { writeWav (loops.getChildFile ("Kick.wav"), makeTone (60, 0.5f, 44100, 2), 44100); }

    /** Writes a session with one track for each loop. */
    juce::File writeSession (const juce::StringArray& loopNames)
    {
        juce::String content;
        for (const auto& name : loopNames)
            content << "<CloudItemLite uuid='" << name << "' name='" << name << ".wav' hash='"
                    << fileDigest (loops.getChildFile (name + ".wav")) << "' bpm='120'/>"
                    << "<editorTrack><loopMarkers start='0' end='16'/><sequence><region sourceUuid='" << name
                    << "' length='4'/></sequence></editorTrack>";

        const auto file = folder.file ("song.lcsession");
        file.replaceWithText ("<project><editorSession tempo='120' key='Am'>" + content + "</editorSession></project>");
        return file;
    }

    /** Lets the rendering come to its end. */
    void waitForRender()
    {
        const auto hasEnded = [this]
        {
            loopcloud.tick();
            return ! loopcloud.isRunning();
        };
        ASSERT_TRUE (waitUntil (hasEnded));
    }

    const juce::File loops = folder.file ("loops");
};
} // namespace

TEST_F (LoopcloudImportTest, RendersASessionAndLoadsItWithItsOrigin)
{
    const auto session = writeSession ({ "Kick" });
    loopcloud.startLoopcloudImport (session, loops);
    load.startStemLoad (sourceOf (writeSong (folder.file ("song")))); // too late
    waitForRender();

    const auto& loaded = load.getLastSource();
    EXPECT_EQ (loaded.files.size(), 1);
    EXPECT_EQ (loaded.loopcloudSession, session);
    EXPECT_EQ (loaded.loopFolder, loops);
    EXPECT_EQ (loaded.tempoHint, 120);
    EXPECT_EQ (song.source.loopcloudSession, juce::File());
    EXPECT_EQ (waitForLoad().result.analysis.bpm, 120);
    EXPECT_TRUE (warnings.isEmpty());
}

TEST_F (LoopcloudImportTest, AsksWhatToDoWhenLoopsAreMissing)
{
    loopcloud.startLoopcloudImport (writeSession ({ "Kick", "Snare", "Hat" }), loops);
    waitForRender();
    EXPECT_EQ (question.title, "Some Loopcloud sounds are missing");
    EXPECT_TRUE (question.message.startsWith (
        juce::String::fromUTF8 ("2 of the session loops were not found:\n• Snare.wav\n• Hat.wav\n\n")))
        << question.message;
    EXPECT_EQ (question.answers, juce::StringArray ("Choose loop folder", "Continue with 1 loops", "Cancel"));
    EXPECT_FALSE (load.isAnalysisRunning());

    answer (2);
    EXPECT_FALSE (load.isAnalysisRunning());
    answer (1);
    EXPECT_TRUE (load.isAnalysisRunning());
    waitForLoad();
}

TEST_F (LoopcloudImportTest, AsksForTheFolderAndKeepsIt)
{
    const auto session = writeSession ({ "Kick" });
    source.onFilesDropped ({ session.getFullPathName() });
    ASSERT_TRUE (loopcloud.isAsking());
    source.onFilesDropped (writeSong (folder.file ("song")));
    EXPECT_FALSE (load.isAnalysisRunning());

    answerFile (folder.file ("data"));
    waitForRender();
    EXPECT_EQ (question.title, "No Loopcloud sounds found");
    answer (0);
    answerFile (loops);
    EXPECT_EQ (readLoopcloudFolder (services.dataFolder), loops.getFullPathName());
    waitForRender();
    EXPECT_TRUE (load.isAnalysisRunning());
    waitForLoad();

    // The settings only keep the folder, and a chooser that was closed changes nothing.
    auto chosen = 0;
    loopcloud.onLoopFolderChosen = [&] { ++chosen; };
    loopcloud.chooseLoopFolder ({});
    answerFile ({});
    EXPECT_EQ (chosen, 0);
    loopcloud.chooseLoopFolder ({});
    answerFile (folder.file ("data"));
    EXPECT_EQ (chosen, 1);
    EXPECT_FALSE (load.isAnalysisRunning());
}

TEST_F (LoopcloudImportTest, ACancelledRenderEndsInSilenceAndLetsTheNextLoadBegin)
{
    const auto files = writeSong (folder.file ("song"));
    loopcloud.startLoopcloudImport (writeSession ({ "Kick", "Snare" }), loops, true);
    load.cancelLoad();
    load.startStemLoad (sourceOf (files));
    EXPECT_FALSE (load.isAnalysisRunning());
    waitForRender();
    EXPECT_EQ (load.getLastSource().files, files);
    EXPECT_TRUE (question.title.isEmpty() && warnings.isEmpty());
    waitForLoad();
}

TEST_F (LoopcloudImportTest, ACancelledRenderWaitsForNoDriveThatKeepsSilent)
{
    const auto session = writeSession ({ "Kick" });
    loopcloud.startLoopcloudImport (session, loops);
    waitForRender();
    waitForLoad();

    // Whoever reads what was rendered waits until somebody writes.
    const auto pipe = juce::File (load.getLastSource().files[0]).getSiblingFile (loopcloudManifestName);
    pipe.deleteFile();
    ASSERT_EQ (mkfifo (pipe.getFullPathName().toRawUTF8(), 0600), 0);

    loopcloud.startLoopcloudImport (session, loops);
    runMessageLoop (100);
    load.cancelLoad();
    waitForRender();
    EXPECT_FALSE (load.isBusy());

    close (open (pipe.getFullPathName().toRawUTF8(), O_WRONLY | O_NONBLOCK));
}

TEST_F (LoopcloudImportTest, AReportRunAsksNothing)
{
    services.isReportRun = true;
    juce::StringArray refusals;
    load.onLoadRefused = [&] (const juce::String& sentence) { refusals.add (sentence); };

    loopcloud.openSession (writeSession ({ "Kick", "Snare" }));
    EXPECT_EQ (refusals.size(), 1);

    loopcloud.startLoopcloudImport (writeSession ({ "Snare" }), loops);
    waitForRender();
    EXPECT_EQ (refusals[1], "No session loops were found in the selected folder.");

    loopcloud.startLoopcloudImport (writeSession ({ "Kick", "Snare" }), loops);
    waitForRender();
    EXPECT_TRUE (load.isAnalysisRunning());
    EXPECT_TRUE (question.title.isEmpty());
    EXPECT_TRUE (warnings.contains ("Some Loopcloud sounds are missing"));
    waitForLoad();
}
