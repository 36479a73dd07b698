#pragma once

#include "Kit/ViewRecords.h"
#include "Shelf/ShelfState.h"
#include "Song/Song.h"

/** What the version bar shows: the song as it arrived, then all cards. */
std::vector<VersionCardInfo> versionCardInfos (const Song& song, const std::vector<ShelfCard>& cards);

/** A card's template and what is special about the card. */
juce::String describeShelfCard (const ShelfCard& card);

/** What a card was built from, in words. */
juce::String recipeText (const ShelfCard& card);
