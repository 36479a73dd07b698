#include "Arrange/QvxFindingBar.h"
#include "ClubTrack.h"
#include "Kit/Palette.h"
#include "Support/Pictures.h"
#include "Support/TestMouse.h"
#include "Timeline/QvxDeltaStrip.h"
#include "Timeline/QvxEnergyStrip.h"
#include "Timeline/QvxSectionRuler.h"
#include "Timeline/QvxTimelineScrollBar.h"
#include "Tracks/QvxTrackOverlay.h"
#include "UI/Kit/InstalledLook.h"

#include <gtest/gtest.h>

namespace
{
/** The strips of the arrangement screen around the place of the track rows, for a person to look at. */
class TimelineSheet : public juce::Component
{
public:
    TimelineSheet()
    {
        for (juce::Component* part : std::initializer_list<juce::Component*> { &strip,
                                                                               &ruler,
                                                                               &deltaStrip,
                                                                               &lanes,
                                                                               &playhead,
                                                                               &scrollBar,
                                                                               &findingBar })
            addAndMakeVisible (part);

        fillStrip();
        fillRuler();
        fillDeltaStrip();
        fillFindings();
        lanes.setChangedBars ({ { 33, 41 }, { 89, 97 } });
        lanes.setSectionBoundaries ({ 1, 17, 25, 57, 73, 81, 113 });
        setPlayheadBar (61.5);
        setVisibleRange (ClubTrack::wholePiece);
        setSize (1084, 500);
    }

    void setVisibleRange (const QvxVisibleRange& range)
    {
        strip.setVisibleRange (range);
        ruler.setVisibleRange (range);
        deltaStrip.setVisibleRange (range);
        lanes.setVisibleRange (range);
        playhead.setVisibleRange (range);
        scrollBar.setRange (ClubTrack::bars, range.barCount, range.firstBar);
    }

    void setPlayheadBar (double bar)
    {
        strip.setPlayheadBar (bar);
        ruler.setPlayheadBar (bar);
        playhead.setPlayheadBar (bar);
    }

    void selectFinding (int index)
    {
        const auto finding = ClubTrack::findings()[static_cast<size_t> (index)];
        const juce::Range<int> bars (finding.fromBar, finding.toBar);
        strip.setHighlightRange (bars);
        ruler.setHighlightRange (bars);
        lanes.setHighlightRange (bars);
        ruler.setFindingDots (dots(), index);
        findingBar.setFindings (items(), index, 2, finding.detail);
    }

    void resized() override
    {
        auto area = getLocalBounds();
        findingBar.setBounds (area.removeFromBottom (findingBar.preferredHeight()));
        area.removeFromRight (10);
        strip.setBounds (area.removeFromTop (strip.isCollapsed() ? QvxEnergyStrip::collapsedHeight
                                                                 : QvxEnergyStrip::expandedHeight));
        ruler.setBounds (area.removeFromTop (QvxSectionRuler::preferredHeight));
        deltaStrip.setBounds (area.removeFromTop (30));
        scrollBar.setBounds (area.removeFromBottom (8));
        lanes.setBounds (area.withTrimmedLeft (340));
        playhead.setBounds (lanes.getBounds());
    }

    void paint (juce::Graphics& g) override { g.fillAll (Palette::well); }

    QvxEnergyStrip strip;
    QvxSectionRuler ruler;
    QvxDeltaStrip deltaStrip;
    QvxTrackOverlay lanes;
    QvxPlayhead playhead;
    QvxTimelineScrollBar scrollBar;
    QvxFindingBar findingBar;

private:
    void fillStrip()
    {
        std::vector<float> version, wanted;
        std::vector<std::uint8_t> roles;
        for (int bar = 1; bar <= ClubTrack::bars; ++bar)
        {
            const auto energy = ClubTrack::energyOf (bar);
            version.push_back (energy);
            wanted.push_back (std::round (energy * 4.0f) / 4.0f);
            roles.push_back (static_cast<std::uint8_t> (energy > 0.8f ? 0x7f : energy > 0.4f ? 0x2b : 0x50));
        }
        strip.setVersionCurve (version);
        strip.setTemplateCurve (wanted);
        strip.setRoleBits (roles);
        strip.setHasChangedBars (true);
    }

    void fillRuler()
    {
        ruler.setSections (ClubTrack::sections());
        ruler.setFindingDots (dots(), -1);
        ruler.setMovedBoundaries ({ 57 });
        ruler.setSortControlVisible (true);
        ruler.setResetVisible (true);
        ruler.setSaveVisible (true);
        ruler.setBoundaryEditable (true);
    }

    void fillDeltaStrip()
    {
        std::vector<int> added, removed;
        for (int bar = 1; bar <= ClubTrack::bars; ++bar)
        {
            added.push_back (bar >= 81 && bar < 113 ? bar / 8 % 5 : 0);
            removed.push_back (bar >= 57 && bar < 73 ? 6 : bar % 16 == 0 ? 1 : 0);
        }
        deltaStrip.setData (added, removed, 6);
    }

    void fillFindings()
    {
        findingBar.setFindings (items(), -1, 2, {});
        findingBar.setNewestButtonVisible (true);
    }

    static std::vector<RulerFindingDot> dots()
    {
        std::vector<RulerFindingDot> result;
        for (auto& finding : ClubTrack::findings())
            result.push_back (
                { finding.caption, finding.fromBar, finding.toBar, static_cast<int> (result.size()), finding.tone });
        return result;
    }

    static std::vector<QvxFindingList::Item> items()
    {
        std::vector<QvxFindingList::Item> result;
        for (auto& finding : ClubTrack::findings())
            result.push_back ({ finding.caption,
                                finding.toBar - finding.fromBar < ClubTrack::bars
                                    ? describeBars (finding.fromBar, finding.toBar - 1)
                                    : juce::String ("whole piece"),
                                finding.tone,
                                result.size() == 2 });
        return result;
    }
};
} // namespace

TEST (TimelineSheet, ShowsAPieceAsAWholeAndInDetail)
{
    const InstalledLook look;
    TimelineSheet sheet;
    writePicture (sheet, "Timeline, whole piece");

    sheet.selectFinding (1);
    sheet.setVisibleRange ({ 34.5, 16, ClubTrack::wholePiece.secondsPerBar });
    writePicture (sheet, "Timeline, 16 bars with a finding");

    sheet.setSize (668, 500);
    sheet.setVisibleRange (ClubTrack::wholePiece);
    sheet.ruler.showNotice ("Sections not used here", {});
    TestMouse mouse (sheet);
    const auto chooseMode = [&] (int segment)
    {
        mouse.moveTo (sheet, { 80 + 100 * segment, 20 });
        mouse.press();
        mouse.release();
    };
    const auto dragBoundary = [&]
    {
        mouse.moveTo (sheet.ruler, { 538, 10 });
        mouse.press();
        mouse.moveTo (sheet.ruler, { 560, 10 });
    };

    chooseMode (1);
    dragBoundary();
    writePicture (sheet, "Timeline, a boundary is dragged");
    mouse.release();

    chooseMode (2);
    sheet.ruler.setBoundaryEditable (false);
    sheet.ruler.setBoundaryLockReason ("This is the Original. Pick a version above to move sections.");
    dragBoundary();
    writePicture (sheet, "Timeline, a boundary is locked");
    mouse.release();
}
