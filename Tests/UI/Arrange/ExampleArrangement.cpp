#include "UI/Arrange/ExampleArrangement.h"

#include "UI/Arrange/ClubTrackRows.h"
#include "UI/Arrange/ExampleCards.h"

#include <cmath>

std::vector<FindingRow> exampleFindings()
{
    return {
        { "Drop", "The first drop comes late", "Listeners wait 64 bars. Try a shorter intro.", {}, 33, 41, 0 },
        { "Pause", "The kick rests before the second drop", "That gives the drop its weight.", {}, 89, 97, 2 },
        { "Contrast", "Breakdown and drop are equally loud", "Take two stems out of the breakdown.", {}, 65, 81, 1 },
        { "Level", "The sum clips", "Lower the loudest stems by 2 dB.", {}, 1, 129, 0 },
        { "Ending", "The outro ends at full density", "Let the stems leave one by one.", {}, 113, 129, 1 },
    };
}

void fillWithExample (QvxArrangeView& view)
{
    std::vector<float> loudness, wanted;
    std::vector<int> added (128), removed (128);
    for (int bar = 0; bar < 128; ++bar)
    {
        loudness.push_back (0.5f + 0.35f * std::sin (static_cast<float> (bar) / 14.0f));
        wanted.push_back (bar % 64 < 32 ? 0.4f : 0.85f);
        added[static_cast<size_t> (bar)] = bar / 16 % 3;
        removed[static_cast<size_t> (bar)] = bar / 8 % 2;
    }

    view.resetTrackOrder();
    view.setSections (ClubTrack::sections());
    view.setTracks (ClubTrack::tracks());
    view.getEnergyStrip().setVersionCurve (loudness);
    view.getEnergyStrip().setTemplateCurve (wanted);
    view.computeRoleBars (0.25f);
    view.setFindings (exampleFindings());
    view.setDeltaData (added, removed, 3);
    view.setVersionCards (exampleCards());
    view.selectVersionCard (1);
    view.getRuler().setResetVisible (true);
    view.setSaveTemplateAllowed (true, {});
    view.setChangedBars ({ { 49, 57 } });
    view.setPlayheadBar (37.5);
}
