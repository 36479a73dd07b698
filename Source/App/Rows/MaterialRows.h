#pragma once

#include "Kit/ViewRecords.h"
#include "Song/Song.h"

// The song as it arrived, as the views show it.

/** The place of a role in menus and colours; that of "fx" for a key that isn't a role. */
int roleIndexFromKey (const std::string& roleKey);
juce::String roleKeyFromIndex (int roleIndex);

/** The detected sections on the ruler. */
std::vector<RulerSection> sectionRowsFromSummaries (const std::vector<tarnik::SectionSummary>& sections);

/** The last bar of all sections; 0 without any. */
int lastSectionBar (const std::vector<tarnik::SectionSummary>& sections);

/** Which roles play louder than a threshold, bar by bar: bit k stands for role k. */
std::vector<std::uint8_t> roleActivityMasks (const std::vector<tarnik::sections::FeatureRecord>& bars,
                                             double threshold);

/** One row for each active track, with empty lanes. */
std::vector<TrackViewRow> emptyTrackRows (const Song& song, bool isVersionShown);

/** One row for each active track, with what it plays. */
std::vector<TrackViewRow> materialTrackRows (const Song& song);
