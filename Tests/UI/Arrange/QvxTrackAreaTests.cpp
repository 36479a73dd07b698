#include "Arrange/QvxTrackArea.h"

#include "ExampleTracks.h"
#include "Support/Pictures.h"

#include <gtest/gtest.h>

TEST (QvxTrackArea, ShowsAPieceOf24Tracks)
{
    QuorvexLookAndFeel look;
    QvxTrackArea area;
    area.setSize (1074, 500);
    area.setTotalBars (128);
    area.setTracks (exampleTracks(), exampleSections(), {});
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
    writePicture (area, "Track rows, close");

    auto compared = exampleTracks();
    for (size_t track = 0; track < compared.size(); ++track)
        for (size_t bar = 0; bar < 128; ++bar)
            compared[track].barChanges.push_back (bar / 16 % 4 == track % 4             ? 2
                                                  : bar / 8 % 4 == track % 3            ? 3
                                                  : compared[track].laneValues[bar] > 0 ? 1
                                                                                        : 0);
    area.setSoloRows ({});
    area.setTracks (compared, exampleSections(), {});
    writePicture (area, "Track rows, compared");
}
