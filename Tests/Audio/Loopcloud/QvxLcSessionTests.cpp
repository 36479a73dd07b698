#include "Loopcloud/QvxLcSession.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

static const juce::String knownLoop = "<CloudItemLite uuid='u1' name='Packs\\House/Kick.v2.wav' hash='ABC' bpm='124'/>";

static juce::String
    track (const juce::String& regions, const juce::String& settings = {}, const juce::String& mute = "0")
{
    return "<editorTrack mute='" + mute + "'><loopMarkers start='4' end='20'/>" + settings + "<sequence>" + regions
           + "</sequence></editorTrack>";
}

static juce::String region (const juce::String& uuid, const juce::String& attributes = {})
{
    return "<region sourceUuid='" + uuid + "' length='8' " + attributes + "/>";
}

static QvxLcSession readSession (const juce::String& content, const juce::String& tempo = "124")
{
    return readLoopcloudSession ("<project><editorSession tempo='" + tempo + "' key='F#m'>" + content
                                     + "</editorSession></project>",
                                 juce::File ("/song.lcsession"));
}

TEST (QvxLcSession, ReadsTracksRegionsAndLoops)
{
    const auto session =
        readSession (knownLoop + "<CloudItemLite uuid='unused' bpm='500'/><group>"
                     + track (region ("u1", "startOffset='2' playbackPosition='-4' volume='-3' fadeInSeconds='0.5'")
                                  + region ("unknown", "volume='' startOffset='1e999' fadeOutSeconds='0.25'"),
                              "<transpose value='-3'/><volume value='-6.5'/><tempo multiplier=''/>")
                     + "</group>");

    EXPECT_EQ (session.error, "");
    EXPECT_EQ (session.tempo, 124);
    EXPECT_EQ (session.key, "F#m");
    EXPECT_EQ (session.file, juce::File ("/song.lcsession"));
    EXPECT_TRUE (session.warnings.isEmpty());

    ASSERT_EQ (session.sources.size(), 1);
    EXPECT_EQ (session.sources[0].uuid, "u1");
    EXPECT_EQ (session.sources[0].hash, juce::String::repeatedString ("0", 61) + "abc");
    EXPECT_EQ (session.sources[0].bpm, 124);

    ASSERT_EQ (session.tracks.size(), 1);
    const auto& onlyTrack = session.tracks[0];
    EXPECT_EQ (onlyTrack.name, "Kick.v2");
    EXPECT_EQ (onlyTrack.loopStart, 4);
    EXPECT_EQ (onlyTrack.loopEnd, 20);
    EXPECT_EQ (onlyTrack.transpose, -3);
    EXPECT_EQ (onlyTrack.volumeDb, -6.5);
    EXPECT_EQ (onlyTrack.tempoMultiplier, 1);

    ASSERT_EQ (onlyTrack.regions.size(), 2);
    EXPECT_EQ (onlyTrack.regions[0].startOffset, 2);
    EXPECT_EQ (onlyTrack.regions[0].playbackPosition, 0);
    EXPECT_EQ (onlyTrack.regions[0].volume, 0);
    EXPECT_EQ (onlyTrack.regions[0].fadeInSeconds, 0.5);
    EXPECT_EQ (onlyTrack.regions[1].startOffset, 0);
    EXPECT_EQ (onlyTrack.regions[1].volume, 1);
    EXPECT_EQ (onlyTrack.regions[1].fadeOutSeconds, 0.25);
}

TEST (QvxLcSession, LeavesOutWhatCannotBeHeard)
{
    const auto silent = region ("u1", "muted='1'") + region ("") + region ("00000000-0000-0000-0000-000000000000")
                        + "<region sourceUuid='u1'/>";
    const auto session =
        readSession (knownLoop + track (silent) + track (region ("u1"), {}, "1") + track (silent + region ("u1"))
                     + "<editorTrack><sequence>" + region ("u1") + "</sequence></editorTrack>");
    ASSERT_EQ (session.tracks.size(), 1);
    EXPECT_EQ (session.tracks[0].regions.size(), 1);
}

TEST (QvxLcSession, TellsOnceWhatWillSoundDifferent)
{
    const juce::String offset = "<loopMarkers start='0' end='16' offset='1'/>";
    const auto doubled = track (region ("u1"), "<tempo multiplier='2'/><effects><a _muted='1'/><a/></effects>");
    const auto effect = track (region ("u1"), "<effects><rack _muted='1'><a _muted='true'/></rack></effects>");
    const auto moved = "<editorTrack>" + offset + "<sequence>" + region ("u1") + "</sequence></editorTrack>";

    EXPECT_EQ (readSession (doubled + doubled + moved + effect).warnings,
               juce::StringArray ({ "Tempo multipliers are not verified; rendered sound may differ.",
                                    "Loop marker offsets are not verified; rendered sound may differ.",
                                    "Active Loopcloud effects are not rendered." }));
}

TEST (QvxLcSession, RefusesWhatItCannotUseWithOneSentence)
{
    const auto good = track (region ("u1"));
    const std::pair<QvxLcSession, const char*> cases[] = {
        { readLoopcloudSession ("<editorSession", {}), "The Loopcloud session is not valid XML." },
        { readLoopcloudSession (juce::String::repeatedString ("<a>", 1000000), {}),
          "The Loopcloud session is not valid XML." },
        { readLoopcloudSession ("<a><b><editorSession tempo='120'/></b></a>", {}),
          "The Loopcloud session has no editorSession." },
        { readSession (good, ""), "The session tempo must be between 40 and 300 BPM." },
        { readSession (good, "300.1"), "The session tempo must be between 40 and 300 BPM." },
        { readSession ("<CloudItemLite uuid='u1' bpm='-1'/>" + good), "A Loopcloud source has an invalid BPM." },
        { readSession (knownLoop), "The session contains no usable loop tracks." },
        { readSession (track (region ("u1"), "<tempo multiplier='0'/>")),
          "A Loopcloud track has an invalid tempo or loop-marker range." },
    };
    for (const auto& [session, error] : cases)
    {
        EXPECT_EQ (session.error, error);
        EXPECT_TRUE (session.tracks.empty() && session.sources.empty() && session.tempo == 0);
    }
}

TEST (QvxLcSession, OpensOnlySessionFiles)
{
    TemporaryFolder folder;
    const auto text = "<editorSession tempo='120'>" + track (region ("u1")) + "</editorSession>";
    for (const auto* name : { "song.LCSession", "song.xml" })
        folder.file (name).replaceWithText (text);

    EXPECT_EQ (openLoopcloudSession (folder.file ("song.LCSession")).error, "");
    mkfifo (folder.file ("pipe.lcsession").getFullPathName().toRawUTF8(), 0600); // nobody ever writes into it
    for (const auto* name : { "song.xml", "missing.lcsession", "pipe.lcsession", "" })
        EXPECT_EQ (openLoopcloudSession (folder.file (name)).error, "Choose a .lcsession file.");
}
