#include "Editors/QvxMidiDragButton.h"

#include "Kit/FileDragOut.h"
#include "Support/Pictures.h"
#include "Support/TemporaryFolder.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

TEST (QvxMidiDragButton, DragsTheFileOutOnceAPress)
{
    juce::StringArray dragged;
    dragFileOut = [&dragged] (auto& file, auto&, auto) { dragged.add (file.getFileName()); };

    const TemporaryFolder folder;
    QvxMidiDragButton grip;
    grip.setSize (grip.getIdealWidth(), 24);
    TestMouse mouse (grip);
    const auto drag = [&] (int distance, juce::ModifierKeys keys = {})
    {
        mouse.moveTo (grip, { 10, 10 });
        mouse.press (keys);
        mouse.moveTo (grip, { 10 + distance, 10 });
        mouse.moveTo (grip, { 10 + distance, 11 });
        mouse.release();
        return std::exchange (dragged, {}).joinIntoString (",");
    };

    EXPECT_EQ (drag (20), "");
    writePicture (grip, "MIDI grip without a file");

    const auto file = folder.file ("Club.mid");
    file.create();
    grip.setFile (file);
    EXPECT_EQ (drag (20), "Club.mid");
    EXPECT_EQ (drag (20), "Club.mid");
    EXPECT_EQ (drag (4), "");
    EXPECT_EQ (drag (200), "") << "the mouse left the grip at once";
    EXPECT_EQ (drag (20, juce::ModifierKeys::rightButtonModifier), "");
    writePicture (grip, "MIDI grip");

    file.deleteFile();
    EXPECT_EQ (drag (20), "");
}
