#include "Exporting/ExportedVersion.h"

ExportPlanRequest exportNaming (const Song& song, const VersionShelf& shelf)
{
    const auto* version = shelf.shownVersion();
    const auto name = song.materialName();

    return { name.isEmpty() ? "Arrangement" : name,
             version != nullptr ? shelf.getState().shownCard()->title() : "Original",
             &song.audio.tracks,
             &song.audio.sources,
             &song.analysis,
             version };
}

ExportedVersion freezeShownVersion (const Song& song, const VersionShelf& shelf, const TransitionPlan& transitions)
{
    const auto shown = exportNaming (song, shelf);
    const auto gestures =
        shown.version != nullptr ? transitions.gesturePlanWithOverrides (*shown.version) : tarnik::gestures::Gestures();

    return { makeExportSnapshot ({ shown.tracks, shown.sources, shown.analysis, shown.version, &gestures }),
             shown.projectName,
             shown.versionLabel };
}
