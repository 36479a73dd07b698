#include "Reporting/CheckFrame.h"
#include "Reporting/SelfChecks.h"

//======================================================================================================================
// Another length.

static bool haveLength (const std::vector<ShelfCard>& cards, int bars)
{
    return std::ranges::all_of (cards,
                                [bars] (const auto& card)
                                { return card.recipe.bars == bars && card.version.bars == bars; });
}

static bool areAllDifferent (const std::vector<ShelfCard>& cards)
{
    for (auto card = cards.begin(); card != cards.end(); ++card)
        if (std::any_of (std::next (card),
                         cards.end(),
                         [card] (const auto& other) { return card->version.sameArrangementAs (other.version); }))
            return false;

    return true;
}

static void editLength (Workspace& workspace, CheckRows& rows)
{
    const auto& cards = workspace.shelf.getState().cards;
    const auto& isVariable = workspace.choices.proposal.variableLengths;
    const auto& onTargetBarsChanged = workspace.view.arrangeView.getSideDock().controls.onTargetBarsChanged;

    workspace.choices.proposal.variableLengths = true;
    workspace.view.arrangeView.setVariableLength (true);
    onTargetBarsChanged (144);

    rows.addCheckRow ("target rebuild keeps several structural versions", cards.size() > 1);
    rows.addCheckRow ("target rebuild turns the length axis off", ! isVariable);
    rows.addCheckRow ("every card stores the requested length",
                      std::ranges::all_of (cards, [] (const auto& card) { return card.recipe.bars == 144; }));
    rows.addCheckRow ("every built arrangement has the requested length",
                      std::ranges::all_of (cards, [] (const auto& card) { return card.version.bars == 144; }));
    rows.addCheckRow ("there is no special length-edit card", ! titlesOf (cards).contains ("Length edit"));
    rows.addCheckRow ("all alternatives use one consecutive version sequence", areNumberedFromOne (cards));
    rows.addCheckRow ("a loop-development result is present at most once",
                      std::ranges::count_if (cards, [] (const auto& card) { return card.recipe.loop; }) <= 1);
    rows.addCheckRow ("the cards still differ in their arrangement", areAllDifferent (cards));

    onTargetBarsChanged (160);
    rows.addCheckRow ("a second target replaces the whole shelf at one length",
                      cards.size() >= 2 && haveLength (cards, 160));
}

void runLengthEditCheck (Workspace& workspace, const juce::var& report)
{
    if (checkOption ("TARNIK_CHECK_LENGTH_EDIT").isEmpty())
        return;

    CheckRows rows;
    rows.addCheckRow ("fixture has a built shelf", hasShelf (workspace));

    if (rows.haveAllPassed())
        rows.addCheckRow ("target callback is wired",
                          workspace.view.arrangeView.getSideDock().controls.onTargetBarsChanged != nullptr);

    if (rows.haveAllPassed())
        editLength (workspace, rows);

    setJson (report, "length_edit_checks", rows.json);
}

//======================================================================================================================
// The switch for all transition effects.

/** How many of the five are chosen. */
static int countChosenEffects (const Choices& choices)
{
    const auto& [proposal, transitions] = std::tie (choices.proposal, choices.transitions);
    return proposal.announceChanges + proposal.fillsBeforeDrops + transitions.roll + transitions.sweep
           + transitions.reverseSwell;
}

/** Does what a click on the switch does. */
static void clickAllEffects (QvxSideControls& controls)
{
    auto& all = controls.getAllEffectsSwitch();
    all.setToggleState (! all.getToggleState(), juce::dontSendNotification);
    callSafely (all.onClick);
}

static void switchAllOff (Workspace& workspace)
{
    auto& [genre, proposal, transitions] = workspace.choices;
    proposal.announceChanges = proposal.fillsBeforeDrops = false;
    transitions.roll = transitions.sweep = transitions.reverseSwell = false;

    auto& controls = workspace.view.arrangeView.getSideDock().controls;
    controls.setAnnounceChanges (false);
    controls.setFills (false);
    controls.setSnippetRoll (false);
    controls.setFilterSweep (false);
    controls.setReverseSwell (false);
}

static void clickThroughEffects (Workspace& workspace, CheckRows& rows)
{
    auto& controls = workspace.view.arrangeView.getSideDock().controls;
    auto& all = controls.getAllEffectsSwitch();
    Sammler log (workspace);

    const auto haveChosen = [&] (int count)
    { return countChosenEffects (workspace.choices) == count && controls.countTransitionEffects() == count; };
    const auto says = [&] (const char* word) { return controls.transitionEffectsSummary() == word; };
    const auto wroteOnce = [&] (const char* start) { return log.countLinesStartingWith (start) == 1; };

    switchAllOff (workspace);
    rows.addCheckRow ("start: five fields off, sidebar says none", haveChosen (0) && says ("none"));

    log.clear();
    clickAllEffects (controls);
    rows.addCheckRow ("one click turns all five window fields on", countChosenEffects (workspace.choices) == 5);
    rows.addCheckRow ("and the sidebar shows all five on, word \"all\"",
                      controls.countTransitionEffects() == 5 && says ("all") && all.getToggleState());
    rows.addCheckRow ("one click builds exactly one shelf", wroteOnce ("Proposal | shelf"));
    rows.addCheckRow ("one click writes one User line", wroteOnce ("User | all transition fx | on"));
    rows.addCheckRow ("the five single callbacks wrote no User line of their own",
                      log.countLinesStartingWith ("User | announce changes") == 0
                          && log.countLinesStartingWith ("User | fills before drops") == 0
                          && log.countLinesStartingWith ("User | gesture") == 0);
    rows.addCheckRow ("a shelf is still shown",
                      workspace.shelf.shownVersion() != nullptr && ! workspace.shelf.getState().cards.empty());

    controls.setFills (false);
    rows.addCheckRow ("a single value set from outside (session load, undo) makes it \"some\"",
                      says ("some") && all.isMixed());

    log.clear();
    clickAllEffects (controls);
    rows.addCheckRow ("a click on \"some\" turns all five on, not off",
                      haveChosen (5) && wroteOnce ("User | all transition fx | on") && wroteOnce ("Proposal | shelf"));

    log.clear();
    clickAllEffects (controls);
    rows.addCheckRow ("a click on \"all\" turns all five off, with one more shelf",
                      haveChosen (0) && says ("none") && wroteOnce ("User | all transition fx | off")
                          && wroteOnce ("Proposal | shelf"));
}

void runAllFxCheck (Workspace& workspace, const juce::var& report)
{
    if (checkOption ("TARNIK_CHECK_ALLFX").isEmpty())
        return;

    CheckRows rows;
    rows.addCheckRow ("fixture has a built shelf", hasShelf (workspace));
    rows.addCheckRow ("the all-transition-fx callback is wired",
                      workspace.view.arrangeView.getSideDock().controls.onAllTransitionFxChanged != nullptr);

    if (rows.haveAllPassed())
        clickThroughEffects (workspace, rows);

    setJson (report, "allfx_checks", rows.json);
}
