#pragma once

#include "Session/QvxSessionState.h"
#include "Shelf/ShelfState.h"

// The shelf in a session. Versions aren't stored, since a recipe with its template always gives the same one; hand edits have
// a place of their own there, which earlier versions of the program know too.

/** The cards and the moved boundaries as `QvxSessionState::shelf`. */
juce::var shelfToJson (const ShelfState& shelf);

/** The shelf of a session, hand edits included. Its cards still lack their versions, and in sessions
    of earlier versions of the program their templates.
    Nothing for a session that only knows the shown card, or when a single card makes no sense. */
std::optional<ShelfState> readStoredShelf (const QvxSessionState& session);
