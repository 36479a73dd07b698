#include "Workspace/LayoutSettings.h"

#include "Shell/UserActions.h"
#include "Workspace/Workspace.h"

static constexpr auto widestColumn = 4096;

static void store (Services& services, const juce::Identifier& key, const juce::var& value)
{
    if (services.settings.has_value())
        writeSetting (*services.settings, key, value);
}

static int clampWidth (int width) { return juce::jlimit (1, widestColumn, width); }

/** The view has limits of its own. */
static void logLayout (const juce::String& name, int stored, int inForce)
{
    juce::Logger::writeToLog ("Settings | " + name + " read as " + juce::String (stored) + " | view now at "
                              + juce::String (inForce));
}

static void showStoredLayout (const juce::File& folder, QvxArrangeView& arrange)
{
    const auto sortsByRole = readSetting (folder, "trackSortOrder").toString() == "role";
    arrange.setTrackSortMode (sortsByRole ? QvxTrackSort::byRole : QvxTrackSort::byName);

    const auto headWidth = clampWidth (readSetting (folder, "trackHeadWidth"));
    arrange.setTrackHeadWidth (headWidth);
    logLayout ("track head width", headWidth, arrange.getTrackHeadWidth());

    const auto dockWidth = clampWidth (readSetting (folder, "sideDockWidth"));
    arrange.setSideDockWidth (dockWidth);
    logLayout ("side dock width", dockWidth, arrange.getSideDockWidth());

    const bool isCollapsed = readSetting (folder, "sideDockCollapsed");
    arrange.setSideDockCollapsed (isCollapsed);
    juce::Logger::writeToLog ("Settings | side dock collapsed read as " + yesOrNo (isCollapsed) + " | view now "
                              + yesOrNo (arrange.isSideDockCollapsed()));
    arrange.setMeasurementStripCollapsed (readSetting (folder, "energyStripCollapsed"));
    arrange.setFindingsStripCollapsed (readSetting (folder, "findingsStripCollapsed"));
}

static juce::String nameOf (QvxTrackSort::Mode mode)
{
    switch (mode)
    {
        case QvxTrackSort::byName: return "name";
        case QvxTrackSort::byRole: return "role";
        case QvxTrackSort::custom: return "custom";
    }
    return {};
}

void wireLayoutSettings (Workspace& workspace)
{
    auto& services = workspace.services;
    auto& arrange = workspace.view.arrangeView;

    if (services.settings.has_value())
        showStoredLayout (services.settings->folder, arrange);

    arrange.onTrackSortChanged = [&workspace, &services] (QvxTrackSort::Mode mode)
    {
        logUserAction ("track sort changed", nameOf (mode));
        // An order of one's own belongs to one song, so that the next song begins with the names.
        store (services, "trackSortOrder", mode == QvxTrackSort::byRole ? "role" : "name");
        workspace.session.scheduleSessionSave();
    };

    arrange.onTrackHeadWidthChanged = [&services] (int width)
    {
        logUserAction ("changed track head width to " + juce::String (width));
        store (services, "trackHeadWidth", clampWidth (width));
    };

    arrange.onSideDockWidthChanged = [&services] (int width)
    {
        logUserAction ("changed side dock width to " + juce::String (width));
        store (services, "sideDockWidth", clampWidth (width));
    };

    arrange.onSideDockCollapsed = [&services] (bool collapsed)
    {
        logUserAction ("side dock collapsed", yesOrNo (collapsed));
        store (services, "sideDockCollapsed", collapsed);
    };

    arrange.onMeasurementStripCollapsed = [&services] (bool collapsed)
    {
        logUserAction ("measurement strip collapsed", yesOrNo (collapsed));
        store (services, "energyStripCollapsed", collapsed);
    };

    arrange.onFindingsStripCollapsed = [&services] (bool collapsed)
    {
        logUserAction ("findings strip collapsed", yesOrNo (collapsed));
        store (services, "findingsStripCollapsed", collapsed);
    };
}
