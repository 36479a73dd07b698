#include "Plan/StructureMidi.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (StructureMidi, ChordsGrowWithTheEnergy)
{
    EXPECT_EQ (midiNoteCounts ({ 0.0f, 0.004f, 0.5f, 1.0f, 2.0f }), (std::vector { 1, 1, 64, 128, 128 }));

    TemporaryFolder folder;
    const auto file = writeMidiDragFile ({ 0.0625f, 0.0625f, 0.125f, 0.125f }, 125, folder.folder, "user:5");
    ASSERT_TRUE (file.existsAsFile());
    EXPECT_TRUE (file.getFileName().startsWith ("user_5_"));

    juce::FileInputStream stream (file);
    juce::MidiFile midi;
    int type = -1;
    ASSERT_TRUE (midi.readFrom (stream, true, &type));
    EXPECT_EQ (type, 0);
    ASSERT_EQ (midi.getNumTracks(), 1);
    EXPECT_EQ (midi.getTimeFormat(), 480);

    int notes = 0;
    for (const auto* event : *midi.getTrack (0))
    {
        const auto& message = event->message;
        if (message.isTempoMetaEvent())
            EXPECT_DOUBLE_EQ (message.getTempoSecondsPerQuarterNote(), 0.48);
        if (message.isTimeSignatureMetaEvent())
            EXPECT_EQ (juce::String::toHexString (message.getRawData(), message.getRawDataSize()),
                       "ff 58 04 04 02 01 60");
        if (! message.isNoteOn())
            continue;

        ++notes;
        const auto isFirstChord = message.getTimeStamp() < 3840;
        EXPECT_EQ (message.getTimeStamp(), isFirstChord ? 0 : 3840);
        EXPECT_EQ (event->noteOffObject->message.getTimeStamp(), isFirstChord ? 3840 : 7680);
    }
    EXPECT_EQ (notes, 8 + 16);
    EXPECT_EQ (midi.getLastTimestamp(), 7680);
}

TEST (StructureMidi, TheSameStructureIsTheSameFile)
{
    TemporaryFolder folder;
    const auto cache = folder.file ("new/cache");
    const auto file = writeMidiDragFile ({ 0.5f, 1.0f, 0.0f }, 0, cache, "techno");
    EXPECT_EQ (file.getFileName(), "techno_cd4a7051aaffb3e4.mid");

    file.setLastModificationTime (juce::Time (2020, 1, 1, 0, 0));
    EXPECT_EQ (writeMidiDragFile ({ 0.5f, 1.0f, 0.0f }, 120, cache, "techno"), file);
    EXPECT_EQ (file.getLastModificationTime().getYear(), 2020);

    EXPECT_EQ (writeMidiDragFile ({}, 120, cache, "techno"), juce::File());
    EXPECT_EQ (writeMidiDragFile ({ 1.0f }, 120, file, "techno"), juce::File());
}
