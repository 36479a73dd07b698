#include "Reporting/CardFields.h"
#include "Reporting/HandPlanScenarios.h"
#include "Reporting/ReportOptions.h"
#include "Reporting/VersionEntries.h"
#include "Workspace/Workspace.h"

namespace
{
struct WantedDrag
{
    int boundary = 0;
    int bars = 0; ///< to the right, or with a minus to the left
    int card = 0;
};
} // namespace

static bool isNumber (const juce::String& text)
{
    return text.isNotEmpty() && text.length() <= 9 && text.containsOnly ("0123456789");
}

static std::optional<WantedDrag> parseDrag (const juce::String& option)
{
    auto text = option;

    for (const auto* ending : { "/guard", "/save" })
        if (option.endsWith (ending))
        {
            text = option.dropLastCharacters ((int) strlen (ending));
            break;
        }

    const auto spec = text.upToFirstOccurrenceOf ("@", false, false);
    const auto card = text.contains ("@") ? text.fromFirstOccurrenceOf ("@", false, false).trim() : juce::String ("1");
    const auto boundary = spec.upToFirstOccurrenceOf (":", false, false).trim();
    const auto bars = spec.fromFirstOccurrenceOf (":", false, false).trim();
    const auto digits = bars.trimCharactersAtStart ("+-");

    // JUCE doesn't read a plus, and two signs are none.
    if (! isNumber (boundary) || ! isNumber (digits) || ! isNumber (card) || digits.length() + 1 < bars.length()
        || digits.getIntValue() == 0)
        return {};

    return WantedDrag { boundary.getIntValue(),
                        bars.startsWith ("-") ? -digits.getIntValue() : digits.getIntValue(),
                        card.getIntValue() };
}

static juce::var refuse (const Workspace& workspace, const juce::var& result, const juce::String& reason)
{
    ignoreOption (workspace, "--drag-boundary " + workspace.commandLine.dragBoundary + " | " + reason);
    setJson (result, "reason", reason);
    return result;
}

//======================================================================================================================
static void reportBefore (const Workspace& workspace, const juce::var& result)
{
    const auto& state = workspace.shelf.getState();
    setJson (result, "before", reportCardFields (state.cards));
    setJson (result, "selected_before", state.shownIndex);
    setJson (result, "selected_seed_before", (double) workspace.choices.proposal.seed);
    setJson (result, "selected_target_before", state.shownCard()->recipe.bars);
    setJson (result, "selected_depth_before", shownDepth (workspace));
}

static void reportAfter (const Workspace& workspace, const juce::var& result)
{
    const auto& state = workspace.shelf.getState();
    const auto* card = state.shownCard();
    const auto* version = workspace.shelf.shownVersion();
    setJson (result, "after", reportCardFields (state.cards));
    setJson (result, "selected_after", state.shownIndex);
    setJson (result, "selected_seed_after", (double) workspace.choices.proposal.seed);
    setJson (result, "selected_target_after", card != nullptr ? card->recipe.bars : 0);
    setJson (result, "selected_depth_after", shownDepth (workspace));
    setJson (result, "plays_proposal_after", version != nullptr);
    setJson (result, "template_curve_jumps", templateCurveJumps (workspace));
    setJson (result, "template_curve_bars", version != nullptr ? version->bars : workspace.song.bars);

    if (version == nullptr)
        return;

    std::vector<int> drops;
    for (const auto& roll : workspace.transitions.gesturePlanWithOverrides (*version).rollLevels)
        drops.push_back (roll.drop_bar);

    setJson (result, "roll_drop_bars", joinIntegers (drops));
}

juce::var applyDragBoundaryOption (Workspace& workspace)
{
    const auto& option = workspace.commandLine.dragBoundary;

    if (option.isEmpty())
        return {};

    auto& ruler = workspace.view.arrangeView.getRuler();
    const auto& state = workspace.shelf.getState();
    const auto result = jsonObject ({ { "key", option }, { "applied", false } });
    const auto wanted = parseDrag (option);

    if (! wanted)
    {
        ignoreOption (workspace,
                      "--drag-boundary " + option + " is not <boundary>:<bars>[@<card>], for example 3:+8@4");
        setJson (result, "reason", "unreadable");
        return result;
    }

    if (! state.isCard (wanted->card))
        return refuse (workspace, result, "no such card");

    workspace.shelf.selectVersion (0);
    setJson (result, "editable_on_original", ruler.isBoundaryEditable());
    workspace.shelf.selectVersion (wanted->card);
    setJson (result, "editable_on_dragged_card", ruler.isBoundaryEditable());

    const auto* version = workspace.shelf.shownVersion();
    const auto boundary = wanted->boundary;

    if (version == nullptr || boundary < 1 || boundary >= (int) version->sections.size())
        return refuse (workspace, result, "boundary outside the plan of the card");

    const auto oldStart = version->sections[(size_t) boundary].startBar;
    const auto newStart = oldStart + wanted->bars;
    setJson (result, "boundary", boundary);
    setJson (result, "old_start", oldStart);
    setJson (result, "new_start", newStart);
    reportBefore (workspace, result);

    if (ruler.onBoundaryMoved == nullptr)
        return refuse (workspace, result, "ruler has no callback");

    const auto plan = ruler.getPlanGeneration();
    ruler.onBoundaryMoved (plan - 1, boundary, newStart);
    setJson (result, "stale_plan_id", plan - 1);
    setJson (result, "stale_set_hand_plan", ! state.handPlan.isEmpty());
    setJson (result,
             "stale_left_shelf_alone",
             juce::JSON::toString (reportCardFields (state.cards), true)
                 == juce::JSON::toString (result["before"], true));

    ruler.onBoundaryMoved (plan, boundary, newStart);
    setJson (result, "applied", true);
    setJson (result, "hand_plan", joinIntegers (state.handPlan.lengths));
    setJson (result, "plan_id_before", plan);
    setJson (result, "plan_id_after", ruler.getPlanGeneration());
    reportAfter (workspace, result);
    return result;
}
