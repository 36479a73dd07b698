#include "Basics/JsonValues.h"
#include "Genres/BuiltInGenres.h"
#include "Reporting/ReportClicks.h"
#include "Reporting/TemplateScenarios.h"
#include "Reporting/VersionEntries.h"
#include "Workspace/Workspace.h"

template <typename Section>
static juce::String lengthsOf (const std::vector<Section>& sections)
{
    std::vector<int> lengths;

    for (const auto& section : sections)
        lengths.push_back (section.bars);

    return joinIntegers (lengths);
}

/** The same words, energies and shapes, at whatever lengths. */
static bool haveSameCourse (const tarnik::TemplateRecord& a, const tarnik::TemplateRecord& b)
{
    return std::ranges::equal (a.sections,
                               b.sections,
                               [] (const auto& one, const auto& other) {
                                   return one.key == other.key && std::abs (one.energy - other.energy) <= 1e-9
                                          && one.shape == other.shape;
                               });
}

namespace
{
/** Saves versions as templates. What it has stored is gone again with it. */
class TemplateCardScenario
{
public:
    explicit TemplateCardScenario (Workspace& workspaceToUse)
        : workspace (workspaceToUse)
    {
    }

    ~TemplateCardScenario()
    {
        for (const auto id : stored)
            store.deleteTemplate (id);

        workspace.templateMenu.refreshTemplateMenu();
    }

    juce::var run (int card)
    {
        reportStates (card);
        saveCard();
        saveCardOfMeasuredTemplate();
        return result;
    }

private:
    void add (const juce::Identifier& key, const juce::var& value) { setJson (result, key, value); }

    /** Shows a card, and tells whether it can be saved. */
    void reportState (const juce::Identifier& key, int place)
    {
        workspace.shelf.selectVersion (place);
        auto& arrange = workspace.view.arrangeView;
        const auto& controls = arrange.getSideDock().controls;
        add (key,
             jsonObject ({ { "ruler_button", arrange.getRuler().isSaveVisible() },
                           { "plus_enabled", controls.isSaveTemplateAllowed() },
                           { "reason", controls.getSaveTemplateReason() } }));
    }

    void reportStates (int card)
    {
        reportState ("state_original", 0);

        if (const auto loop = placeOf ([] (const auto& each) { return each.recipe.loop; }); loop > 0)
            reportState ("state_loop", loop);

        reportState ("state_card", state.isCard (card) ? card : 1);
    }

    template <typename Condition>
    int placeOf (Condition&& isWanted) const
    {
        const auto found = std::ranges::find_if (state.cards, isWanted);
        return found == state.cards.end() ? 0 : (int) (found - state.cards.begin()) + 1;
    }

    /** Types a name, saves, and returns what the library has under it. */
    UserTemplateRecord save (const juce::String& name)
    {
        overlay.setTemplateName (name);
        clickComponent (overlay.getSaveButton());

        for (const auto& own : store.listTemplates())
            if (juce::String::fromUTF8 (own.record.name.c_str()) == name)
            {
                stored.push_back (own.id);
                return own;
            }

        return {};
    }

    void saveCard()
    {
        const auto* card = state.shownCard();

        if (card == nullptr)
            return;

        const auto base = workspace.templateMenu.templateForKey (card->recipe.templateId);
        add ("a_card", state.shownIndex);
        add ("a_card_hand_plan", card->version.handLengthsStatus != tarnik::HandPlanUse::none);
        add ("a_card_lengths", lengthsOf (card->version.sections));
        add ("a_card_end_bar", card->version.bars);
        add ("a_template_lengths", lengthsOf (base.sections));

        callSafely (workspace.view.arrangeView.onSaveVersionAsTemplate);
        add ("a_overlay_open", overlay.isOpen());
        add ("a_source_line", overlay.getSummary());
        add ("a_suggested_name", overlay.getTemplateName());
        add ("a_pending_card", workspace.templateSaving.isVersionOffered());

        const auto own = save ("Report Card A");
        add ("a_stored", own.id > 0);
        add ("a_stored_lengths", lengthsOf (own.record.sections));
        add ("a_stored_bars_total", own.record.totalBars);
        add ("a_stored_names_energy_shape_from_template", haveSameCourse (own.record, base));
        add ("a_stored_energy_measured", own.energyMeasured);
        add ("a_result_shown", overlay.isShowingResult());

        clickComponent (overlay.getCloseButton());
        add ("a_pending_after_close", ! workspace.templateSaving.isVersionOffered());
    }

    /** Saves a version of a template whose energies come from audio, which the new one has to remember. */
    void saveCardOfMeasuredTemplate()
    {
        const auto& menu = workspace.templateMenu;
        const auto base = menu.templateForKey (workspace.choices.proposal.templateKey);
        const auto id = store.insertTemplate ("Report Base Measured",
                                              base,
                                              {},
                                              {},
                                              true,
                                              builtInGenreKey (workspace.choices.genre.vocabulary));
        stored.push_back (id);
        workspace.templateMenu.refreshTemplateMenu();
        workspace.shelfSettings.chooseTemplateByHand (menu.templateIndexForKey ("user:" + juce::String (id)));

        const auto place = placeOf ([] (const auto& card) { return card.isOrdinary(); });
        workspace.shelf.selectVersion (place);
        add ("b_base_row", id);
        add ("b_card_template", place > 0 ? state.shownCard()->recipe.templateId : juce::String());

        callSafely (workspace.view.arrangeView.onSaveVersionAsTemplate);
        const auto own = save ("Report Card B");
        add ("b_stored", own.id > 0);
        add ("b_stored_energy_measured", own.energyMeasured);
        clickComponent (overlay.getCloseButton());
    }

    Workspace& workspace;
    QvxTemplateStore store { &workspace.services.library };
    QvxSaveTemplateOverlay& overlay = workspace.view.saveTemplateOverlay;
    const ShelfState& state = workspace.shelf.getState();
    const juce::var result = jsonObject();
    std::vector<juce::int64> stored;
};
} // namespace

juce::var writeTemplateCardReport (Workspace& workspace, int card)
{
    if (! workspace.services.library.isOpen())
        return jsonObject ({ { "reason", "no library (needs --track-cache)" } });

    return TemplateCardScenario (workspace).run (card);
}
