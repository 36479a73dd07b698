#include "Export/Plan/ExampleSong.h"
#include "Projects/AbletonLiveSet.h"
#include "Projects/DawprojectArchive.h"
#include "Projects/ReaperProject.h"
#include "ReadProject.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

/** A song with difficult names, whose files lie beside the folder of the projects. */
static ExampleSong difficultSong (const TemporaryFolder& folder)
{
    ExampleSong song;
    for (const auto* name : { "Bässe & \"Lärm\" <1>", "Don't 'stop'", "Both \" and '", "Tab\tand  blanks" })
    {
        const auto file = folder.file ("Stems & \"Töne\"/" + juce::String::fromUTF8 (name) + ".wav");
        file.create();
        song.addTrack (name, file.getFullPathName());
    }
    song.addSection ("intro", 1, 4);
    song.addSection ("<drop> & \"more\"", 5, 20);
    for (std::uint64_t track = 0; track < song.tracks.size(); ++track)
        song.addClip (track, 2, 9, static_cast<int> (track) + 1, track == 1 ? 0.5f : 1.0f);
    return song;
}

TEST (ProjectFiles, SayInEveryFormatWhatThePlanSays)
{
    TemporaryFolder folder;
    const auto plan = difficultSong (folder).plan();

    juce::StringArray clips, markers;
    for (const auto& clip : plan.clips)
        clips.add (clipLine (plan.tracks[static_cast<size_t> (clip.track)].name,
                             clip.startBeats,
                             clip.lengthBeats,
                             clip.offsetSeconds,
                             clip.level,
                             plan.sourceOf (clip).path));
    for (const auto& marker : plan.markers)
        markers.add (markerLine ((marker.bar - 1) * 4, marker.name));
    ASSERT_EQ (clips.size(), 8);

    struct Case
    {
        const char* name;
        std::function<ProjectWriteResult (const juce::File&)> write;
        ReadProject (*read) (const juce::File&);
    };
    for (const auto& [name, write, read] :
         {
             Case { "Song.rpp", [&] (auto& file) { return writeReaperProject (plan, file); }, readReaperProject },
             Case { "Song.dawproject",
                    [&] (auto& file) { return writeDawprojectArchive (plan, "Song", file); },
                    readDawproject },
             Case { "Song.als", [&] (auto& file) { return writeAbletonLiveSet (plan, file); }, readLiveSet },
         })
    {
        SCOPED_TRACE (name);
        folder.file ("Projects").createDirectory();
        const auto file = folder.file ("Projects").getChildFile (name);
        const auto result = write (file);
        ASSERT_TRUE (result.ok) << result.error;
        EXPECT_EQ (result.trackCount, 4);
        EXPECT_EQ (result.clipCount, 8);
        EXPECT_EQ (result.markerCount, 2);

        const auto project = read (file);
        EXPECT_EQ (project.tempo, "120.000");
        EXPECT_EQ (project.markers.joinIntoString ("\n"), markers.joinIntoString ("\n"));
        EXPECT_EQ (project.clips.joinIntoString ("\n"), clips.joinIntoString ("\n"));

        const auto missing = folder.file ("missing").getChildFile (name);
        EXPECT_EQ (write (missing).error,
                   "Could not write " + missing.getFullPathName() + ": No such file or directory");
        EXPECT_FALSE (write (missing).ok);
    }
}

TEST (ProjectFiles, FadeClipsThatMeetSilence)
{
    ExampleSong song;
    song.addTrack ("Drums", "drums.wav");
    song.addClip (0, 2, 3, 1);

    const auto reaper = reaperProjectTextFromPlan (song.plan());
    EXPECT_TRUE (reaper.contains ("FADEIN 0 0.005000 0 0 0 0 0\n      FADEOUT 0 0.020000 0 0 0 0 0\n    >"));
    EXPECT_TRUE (dawprojectXml (song.plan())
                     .contains ("fadeTimeUnit=\"seconds\" fadeInTime=\"0.005000\" fadeOutTime=\"0.020000\">"));
}

TEST (ProjectFiles, NeedAMeasuredArrangement)
{
    TemporaryFolder folder;
    const auto file = folder.file ("project");
    for (const auto& result :
         { writeReaperProject ({}, file), writeDawprojectArchive ({}, "", file), writeAbletonLiveSet ({}, file) })
        EXPECT_EQ (result.error, "There is no measured arrangement to export.");
    EXPECT_FALSE (file.exists());
}
