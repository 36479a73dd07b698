#include "Tracks/QvxTrackArea.h"

#include "Support/Pictures.h"
#include "Support/TestMouse.h"
#include "UI/Arrange/ClubTrackRows.h"

#include <gtest/gtest.h>

namespace
{
/** An area whose owner answers everything with new rows, as the main window may. */
class QvxTrackAreaTest : public testing::Test
{
public:
    QvxTrackAreaTest()
    {
        area.setSize (1074, 500);
        makeRows();

        area.onSoloClicked = [this] (int row, bool ctrlHeld) { answer ({ "solo", row, ctrlHeld }); };
        area.onMuteClicked = [this] (int row, bool muted) { answer ({ "mute", row, muted }); };
        area.onRoleChanged = [this] (int row, auto role) { answer ({ "role", row, role }); };
        area.onRowMoved = [this] (int from, int to) { answer ({ "moved", from, to }); };
        area.onGestureToggled = [this] (int row, auto& trackName, auto& kind, bool on) {
            answer ({ "effect", row, trackName, kind, on });
        };
    }

    void makeRows() { area.setTracks (ClubTrack::tracks(), ClubTrack::sections(), ClubTrack::wholePiece); }

    void answer (const juce::Array<juce::var>& event)
    {
        makeRows();
        juce::StringArray words;
        for (auto& word : event)
            words.add (word.toString());
        reported.add (words.joinIntoString (" "));
    }

    QvxTrackRow& row (int index)
    {
        return *dynamic_cast<QvxTrackRow*> (area.getComponentAt (1, index * QvxTrackArea::rowHeight + 1));
    }

    juce::Component& part (int index, const juce::String& name)
    {
        for (auto* child : row (index).getChildren())
            if (child->getName() == name)
                return *child;
        return row (index);
    }

    void dragRow (int from, int to)
    {
        mouse.moveTo (area, { 12, from * QvxTrackArea::rowHeight + 10 });
        mouse.press();
        mouse.moveTo (area, { 12, to * QvxTrackArea::rowHeight + 10 });
    }

    QvxTrackArea area;
    TestMouse mouse { area };
    juce::StringArray reported;
};
} // namespace

TEST_F (QvxTrackAreaTest, TheOwnerMayMakeNewRowsInsideEveryCallback)
{
    mouse.click (part (1, "mute"));
    mouse.click (part (2, "solo"), juce::ModifierKeys::ctrlModifier);
    dynamic_cast<QvxRoleChip&> (part (4, "role")).onRoleChosen (QuorvexLookAndFeel::Perc);

    mouse.moveTo (row (3), { 230, 12 });
    mouse.press();
    mouse.release();

    dragRow (1, 3);
    mouse.release();
    EXPECT_EQ (reported,
               juce::StringArray ("mute 1 1", "solo 2 1", "role 4 2", "effect 3 Snare Build roll 0", "moved 1 3"));
}

TEST_F (QvxTrackAreaTest, RowsStandInTheirNewOrderWhileOneIsDragged)
{
    dragRow (1, 3);
    EXPECT_EQ (row (1).getName(), "Clap 909");
    EXPECT_EQ (row (3).getName(), "Kick Layer Top");

    mouse.moveTo (area, { 12, -300 });
    EXPECT_EQ (row (0).getName(), "Kick Layer Top");

    mouse.moveTo (area, { 12, QvxTrackArea::rowHeight + 10 });
    mouse.release();
    EXPECT_EQ (row (1).getName(), "Kick Layer Top");
    EXPECT_TRUE (reported.isEmpty());
}

TEST_F (QvxTrackAreaTest, SectionsFillTheLaneOfATrackWithoutValuesOfItsOwn)
{
    TrackViewRow track;
    track.sectionActivity = { 0.5f };
    const auto fills = QvxTrackArea::laneFillsFor (track, { { "Intro", 1, 3 }, { "Drop", 3, 4 } });
    ASSERT_EQ (fills.size(), 3);
    EXPECT_EQ (fills[1].fromBar, 2);
    EXPECT_EQ (fills[1].level, 0.5f);
    EXPECT_EQ (fills[2].level, 0.0f);
}

TEST_F (QvxTrackAreaTest, ShowsAPieceOf24Tracks)
{
    area.setTotalBars (ClubTrack::bars);
    area.setSectionBoundaries ({ 1, 17, 25, 57, 73, 81, 113 });
    area.setHighlightRange ({ 57, 73 });
    area.setPlayheadBar (34.5);
    area.setRowMuted (4, true);
    area.setRowGain (5, 0.6f);
    area.setRowLevels (std::vector<float> (20, 0.3f));
    area.setDragProgress (6, 40);
    area.setDragFailed (7);
    writePicture (area, "Track rows");

    area.setVisibleRange ({ .firstBar = 17.0, .barCount = 12 });
    area.setSoloRows ({ false, false, false, true });
    area.setRowLevels ({});
    dragRow (3, 5);
    writePicture (area, "Track rows, close");

    auto tracks = ClubTrack::tracks();
    for (size_t track = 0; track < tracks.size(); ++track)
        for (size_t bar = 0; bar < ClubTrack::bars; ++bar)
        {
            const auto plays = tracks[track].laneValues[bar] > 0.0f;
            const auto played = bar / 8 % 4 != track % 4;
            tracks[track].barChanges.push_back (plays ? (played ? 1 : 3) : (played && bar % 64 > 48 ? 2 : 0));
        }
    area.setTracks (tracks, ClubTrack::sections(), ClubTrack::wholePiece);
    writePicture (area, "Track rows, compared");
}
