#pragma once

#include "Basics/CancelFlag.h"
#include "Preview/MixRequest.h"
#include "Preview/QvxMix.h"

#include <optional>

/** Builds a preview mix on the calling thread and a few helpers. Returns nothing when it was cancelled meanwhile. */
std::optional<BuiltMix> buildMix (const MixRequest& request, const CancelFlag& cancelled = {});
