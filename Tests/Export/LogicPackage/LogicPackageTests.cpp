#include "LogicPackage/LogicPackage.h"

#include "Core/Logic/LogicTemplate.h"
#include "LogicPackage/LogicTemplates.h"
#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

namespace
{
class LogicPackage : public testing::Test
{
protected:
    LogicPackage()
    {
        logicTemplates = { .oneTrack = oneTrack,
                           .twoTracks = twoTracks,
                           .region = region,
                           .displayState = "display",
                           .displayStateArchive = "archive" };
    }

    ~LogicPackage() override { logicTemplates = original; }

    /** Adds a track with one clip of two bars. */
    QvxExportPlan::Clip& addTrack (const juce::String& name, const juce::String& path)
    {
        plan.tracks.push_back ({ .name = name, .path = path });
        plan.clips.push_back ({ .track = static_cast<int> (plan.tracks.size()) - 1,
                                .startBar = 1,
                                .lengthBeats = 8,
                                .lengthSeconds = 4,
                                .level = 1 });
        return plan.clips.back();
    }

    juce::String makeStem (const juce::String& name)
    {
        return writeWav (files.file (name), makeTone (440, 0.5f, 44100, 4), 44100, 16);
    }

    ProjectWriteResult write (const CancelFlag& cancel = {})
    {
        return writeLogicProject (plan, package.folder, cancel);
    }

    const LogicTemplates original = logicTemplates;
    const std::string oneTrack = tarnik::writeProjectData (LogicTemplate::make (1));
    const std::string twoTracks = tarnik::writeProjectData (LogicTemplate::make (2));
    const std::string region = tarnik::writeProjectData (LogicTemplate::makeRegionPrototype());
    TemporaryFolder files;
    TemporaryFolder package;
    QvxExportPlan plan { .valid = true, .secondsPerBar = 2 };
};
} // namespace

TEST_F (LogicPackage, HoldsTheAudioAndAProjectThatPlaysIt)
{
    addTrack ("Drums", makeStem ("drums.wav"));
    addTrack ("Silent", files.file ("missing.wav").getFullPathName());
    addTrack ("Bass", makeStem ("bass.wav")).startBeats = 4;
    plan.clips.push_back (plan.clips.back());
    plan.clips.back().tail = true;
    plan.clips.push_back (plan.clips.front());
    plan.clips.back().level = 0.5f;
    plan.markers = { { .bar = 1, .name = "Intro" }, { .bar = 9, .name = "Drop" } };

    const auto result = write();
    ASSERT_TRUE (result.ok) << result.error;
    EXPECT_EQ (result.trackCount, 2);
    EXPECT_EQ (result.clipCount, 2);
    EXPECT_EQ (result.markerCount, 2);
    EXPECT_EQ (result.convertedCount, 0);
    EXPECT_EQ (result.warnings.joinIntoString ("\n"),
               "Tail bar left out of the Logic project: Bass, bar 1\n"
               "Clip with a changed level left out of the Logic project: Drums, bar 1\n"
               "Audio file could not be read or converted: missing.wav\n"
               "Track without clips left out of the Logic project: Silent");

    juce::StringArray written;
    for (const auto& file : package.folder.findChildFiles (juce::File::findFiles, true))
        written.add (file.getRelativePathFrom (package.folder).replaceCharacter ('\\', '/'));
    written.sort (false);
    EXPECT_EQ (written.joinIntoString ("\n"),
               "Alternatives/000/DisplayState.plist\nAlternatives/000/DisplayStateArchive\n"
               "Alternatives/000/MetaData.plist\nAlternatives/000/ProjectData\n"
               "Media/Audio Files/bass.wav\nMedia/Audio Files/drums.wav\nResources/ProjectInformation.plist");

    juce::MemoryBlock image;
    package.file ("Alternatives/000/ProjectData").loadFileAsData (image);
    auto project = tarnik::parseProjectData ({ static_cast<const char*> (image.getData()), image.getSize() });
    EXPECT_EQ (project.error, "");
    EXPECT_EQ (LogicTemplate::findAll (project, "gRuA").size(), 2u);
    EXPECT_EQ (tarnik::read32 (LogicTemplate::find (project, "gnoS").payload, 110), 1200000u);
    EXPECT_EQ (tarnik::read32 (LogicTemplate::find (project, "gnoS").payload, 472), 32u * 960 + 38400);
}

TEST_F (LogicPackage, TellsWhyItCantBeWritten)
{
    EXPECT_EQ (write().error, "There is no clip to write into a Logic project.");

    const auto stem = makeStem ("stem.wav");
    for (int track = 0; track < 64; ++track)
        addTrack ("Stem", stem);
    EXPECT_EQ (write (std::make_shared<std::atomic<bool>> (true)).error, "Cancelled.");
    EXPECT_EQ (write().trackCount, 64);

    package.folder.deleteRecursively(); // or moved away, with the folder that it lies in
    EXPECT_TRUE (write().error.startsWith ("Could not create"));
    EXPECT_FALSE (package.folder.exists());

    addTrack ("Stem", stem);
    EXPECT_EQ (write().error, "Logic projects take at most 64 audio tracks here. This arrangement has 65.");

    logicTemplates.region = "damaged";
    EXPECT_EQ (write().error, "The Logic project template could not be read.");
    EXPECT_EQ (findLogicTemplateError(), write().error);
}
