#include "Reporting/TemplateScenarios.h"

#include "Basics/JsonValues.h"
#include "Reporting/ReportClicks.h"
#include "Workspace/Workspace.h"

static juce::var closeEditorAfter (Workspace& workspace, const juce::String& step)
{
    auto& marked = workspace.rebuild.editedTemplateKeys;
    const auto& state = workspace.shelf.getState();
    const auto* card = state.shownCard();
    const auto row = jsonObject ({ { "step", step } });

    if (step == "shelf" && card != nullptr)
        marked.add (card->recipe.templateId);
    else if (step == "other")
        marked.add ("user:report-no-such-template");
    else if (step != "again")
    {
        setJson (row, "reason", "unknown step or no card shown");
        return row;
    }

    setJson (row, "marked", marked.size());
    setJson (row, "builds_before", workspace.rebuild.getBuildCount());
    setJson (row, "selected_before", state.shownIndex);
    workspace.view.templateEditor.onClose();
    setJson (row, "builds_after", workspace.rebuild.getBuildCount());
    setJson (row, "selected_after", state.shownIndex);
    setJson (row, "marked_after", marked.size());
    setJson (row, "notice", workspace.view.arrangeView.getRuler().getNoticeText());
    return row;
}

juce::var runTemplateManagerScenario (Workspace& workspace)
{
    if (workspace.view.templateEditor.onClose == nullptr)
        return juce::Array<juce::var> { jsonObject ({ { "reason", "no close callback" } }) };

    return jsonArray (juce::StringArray::fromTokens (workspace.commandLine.editorClosed, ",", {}),
                      [&workspace] (const auto& step) { return closeEditorAfter (workspace, step); });
}

//======================================================================================================================
static void saveSections (Workspace& workspace, const juce::var& result)
{
    const juce::String name = "Report Template";
    auto& overlay = workspace.view.saveTemplateOverlay;

    overlay.setTemplateName (name);
    overlay.selectGenre ("pop");
    setJson (result, "asked_name", name);
    setJson (result, "asked_genre", overlay.getSelectedGenreKey());
    clickComponent (overlay.getSaveButton());
    setJson (result, "result_shown", overlay.isShowingResult());

    const auto templates = QvxTemplateStore (&workspace.services.library).listTemplates();
    const auto stored = std::ranges::find_if (templates,
                                              [&name] (const auto& own)
                                              { return juce::String::fromUTF8 (own.record.name.c_str()) == name; });

    if (stored != templates.end())
    {
        setJson (result, "stored_name", jsonText (stored->record.name));
        setJson (result, "stored_genre", stored->genre);
        setJson (result, "stored_sections", (int) stored->record.sections.size());
    }

    setJson (result, "stored_count", (int) templates.size());
}

juce::var runSaveTemplateScenario (Workspace& workspace)
{
    const auto result = jsonObject();

    if (! workspace.services.library.isOpen())
        return result;

    auto& editor = workspace.view.assistant.getSectionEditor();
    const auto wasAllowed = editor.isSaveAllowed();
    setJson (result, "grid_latch_before", wasAllowed);

    editor.setSaveAllowed (true);
    workspace.templateSaving.openSaveTemplateOverlay();
    const auto isOpen = workspace.view.saveTemplateOverlay.isOpen();
    setJson (result, "opened", isOpen);

    if (isOpen)
        saveSections (workspace, result);

    editor.setSaveAllowed (wasAllowed);

    if (isOpen)
        setJson (result, "grid_latch_after", editor.isSaveAllowed());

    return result;
}
