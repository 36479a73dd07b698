#pragma once

#include "Arrange/QvxArrangeView.h"

/** Findings of every tone about the example piece. */
std::vector<FindingRow> exampleFindings();

/** Fills the view as the window does after a load: 24 tracks, 128 bars, sections, findings and 12 versions. */
void fillWithExample (QvxArrangeView& view);
