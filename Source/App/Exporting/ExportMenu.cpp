#include "Exporting/ExportMenu.h"

#include "Basics/FileReplacement.h"
#include "Exporting/ExportFormats.h"
#include "Exporting/ExportPlaces.h"
#include "Frame/QvxMainView.h"
#include "Plan/PlanText.h"
#include "Shelf/CardTexts.h"

static constexpr auto saveFlags =
    juce::FileBrowserComponent::saveMode | juce::FileBrowserComponent::warnAboutOverwriting;

ExportMenu::ExportMenu (Services& servicesToUse,
                        Song& openSong,
                        QvxMainView& viewToUse,
                        VersionShelf& shelfToUse,
                        PreviewMix& mixToUse,
                        TransitionPlan& planToUse)
    : services (servicesToUse),
      song (openSong),
      view (viewToUse),
      shelf (shelfToUse),
      mix (mixToUse),
      plan (planToUse)
{
}

ExportMenu::~ExportMenu() = default;

void ExportMenu::showExportMenu()
{
    if (! song.isReady())
        return services.dialogs.warn (TRANS ("Nothing to export"),
                                      TRANS ("Load a stem folder first. There is no arrangement yet."));

    juce::PopupMenu menu;

    for (const auto& entry : exportFormatList())
    {
        if (entry.separatorBefore)
            menu.addSeparator();

        menu.addItem (entry.id, entry.label, entry.enabled);
    }

    services.dialogs.showMenu (std::move (menu),
                               view.arrangeView.getTransportBar().getExportButton(),
                               later.whileAlive ([this] (int id) { startExport (id); }));
}

void ExportMenu::startExport (int id)
{
    if (id == ExportId::planText || id == ExportId::planTable)
        exportPlan (id == ExportId::planTable);
}

juce::String ExportMenu::shownLabel() const
{
    return shelf.shownVersion() != nullptr ? shelf.getState().shownCard()->title() : "Original";
}

void ExportMenu::exportPlan (bool asTable)
{
    const auto* shown = shelf.shownVersion();
    const auto version = shown != nullptr ? *shown : tarnik::ArrangementVersion();
    const auto detail = shown != nullptr ? recipeText (*shelf.getState().shownCard()) : juce::String();
    const auto name = song.materialName();

    const auto text = asTable
                          ? planCsv (song.analysis, version)
                          : planText (name.isEmpty() ? "stems" : name, shownLabel(), detail, song.analysis, version);
    const auto fileName = juce::File::createLegalFileName ((name.isEmpty() ? "arrangement" : name) + " - "
                                                           + shownLabel() + (asTable ? ".csv" : ".txt"));

    services.dialogs.chooseFile (
        { "Save the arrangement plan", exportChooserStart (services, fileName), {}, saveFlags },
        later.whileAlive (
            [this, text] (const juce::File& chosen)
            {
                if (chosen == juce::File())
                    return;

                rememberExportFolder (services, chosen);

                if (const auto outcome = replaceFileWithText (chosen, text); ! outcome)
                    services.dialogs.warn (TRANS ("Could not write the file"), outcome.errorFor (chosen));
            }));
}
