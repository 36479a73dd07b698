#include "Projects/AbletonLiveSet.h"

#include "Export/Plan/ExampleSong.h"
#include "Projects/AbletonXml.h"
#include "ReadProject.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

static void collect (juce::XmlElement& element, const std::function<void (juce::XmlElement&)>& visit)
{
    visit (element);
    for (auto* child : element.getChildIterator())
        collect (*child, visit);
}

TEST (AbletonLiveSet, HasTheNumbersThatLiveInsistsOn)
{
    ExampleSong song;
    for (int i = 0; i < 3; ++i)
    {
        song.addTrack ("Track", "/stems/track.wav");
        song.addClip (static_cast<std::uint64_t> (i), 1, 4, 1);
        song.addClip (static_cast<std::uint64_t> (i), 9, 12, 1);
    }
    song.addSection ("intro", 1, 16);

    const auto xml = juce::parseXML (abletonLiveSetXml (song.plan(), juce::File ("/sets/song.als")));
    ASSERT_NE (xml, nullptr);

    std::set<int> pointees;
    int largest = 0;
    collect (*xml,
             [&] (juce::XmlElement& element)
             {
                 largest = std::max (largest, element.getIntAttribute ("Id"));
                 if (element.getTagName().endsWith ("Target") && element.hasAttribute ("Id"))
                     EXPECT_TRUE (pointees.insert (element.getIntAttribute ("Id")).second);

                 std::set<int> siblings;
                 for (const auto* child : element.getChildIterator())
                     if (child->hasAttribute ("Id") && ! child->getTagName().endsWith ("Target"))
                         EXPECT_TRUE (siblings.insert (child->getIntAttribute ("Id")).second) << element.getTagName();
             });

    auto& set = *xml->getChildByName ("LiveSet");
    EXPECT_EQ (set.getChildByName ("NextPointeeId")->getIntAttribute ("Value"), 20342 + 3 * 27);
    EXPECT_LT (largest, 20342 + 3 * 27);

    auto& tracks = *set.getChildByName ("Tracks");
    EXPECT_FALSE (xml->toString().contains ("<IsArmed Value=\"true\"/>")); // the next recording would replace all clips
    EXPECT_EQ (tracks.getChildElement (0)->getIntAttribute ("Id"), 16);
    EXPECT_TRUE (tracks.getChildElement (4)->hasTagName ("ReturnTrack"));
}

TEST (AbletonLiveSet, TellsLiveHowToRecogniseSamples)
{
    TemporaryFolder folder;
    const auto stem = folder.file ("Audio/stem.wav");
    stem.create();
    stem.replaceWithText ("123456789");

    ExampleSong song;
    song.addTrack ("Stem", stem.getFullPathName());
    song.addClip (0, 5, 12, 6);
    auto plan = song.plan();
    plan.clips.push_back (plan.clips[0]);
    plan.clips[1].file = folder.file ("Audio/gone.wav").getFullPathName();
    plan.clips[1].fileSeconds = 16;
    plan.clips[1].fileRate = 44100;

    folder.file ("Sets").createDirectory();
    const auto file = folder.file ("Sets/song.als");
    ASSERT_TRUE (writeAbletonLiveSet (plan, file).ok);

    const auto xml = liveSetXmlIn (file);
    auto& clips =
        *childAtPath (*xml, "LiveSet/Tracks/AudioTrack/DeviceChain/MainSequencer/Sample/ArrangerAutomation/Events");
    const auto valueIn = [&clips] (int clip, const char* path)
    { return childAtPath (*clips.getChildElement (clip), path)->getStringAttribute ("Value"); };

    EXPECT_EQ (valueIn (0, "Loop/LoopStart"), "10.5");
    EXPECT_EQ (valueIn (0, "Loop/LoopEnd"), "26.5");
    EXPECT_EQ (
        childAtPath (*clips.getChildElement (0), "WarpMarkers")->getChildElement (1)->getStringAttribute ("SecTime"),
        "10.515625");
    EXPECT_EQ (valueIn (0, "SampleRef/FileRef/SearchHint/FileSize"), "9");
    EXPECT_EQ (valueIn (0, "SampleRef/FileRef/SearchHint/Crc"), "65256"); // the known checksum of these nine digits
    EXPECT_EQ (valueIn (0, "SampleRef/FileRef/SearchHint/HasExtendedInfo"), "true");
    EXPECT_NE (valueIn (0, "SampleRef/LastModDate"), "0");

    EXPECT_EQ (valueIn (1, "Name"), "Stem FX");
    EXPECT_EQ (valueIn (1, "SampleRef/DefaultDuration"), "705600");
    for (const auto* path : { "SampleRef/FileRef/SearchHint/FileSize",
                              "SampleRef/FileRef/SearchHint/Crc",
                              "SampleRef/FileRef/SearchHint/MaxCrcSize",
                              "SampleRef/LastModDate" })
        EXPECT_EQ (valueIn (1, path), "0");
    EXPECT_EQ (valueIn (1, "SampleRef/FileRef/SearchHint/HasExtendedInfo"), "false");
}
