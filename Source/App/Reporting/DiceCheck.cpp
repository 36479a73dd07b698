#include "Reporting/CheckFrame.h"
#include "Reporting/SelfChecks.h"
#include "Shelf/CardTexts.h"

static constexpr auto firstRolledSeed = 16;

static bool hasRolledCard (const std::vector<ShelfCard>& cards)
{
    return std::ranges::any_of (cards, [] (const auto& card) { return card.rolled; });
}

static bool hasWildCard (const std::vector<ShelfCard>& cards)
{
    return std::ranges::any_of (cards, [] (const auto& card) { return card.wild; });
}

static bool isLastRolled (const std::vector<ShelfCard>& cards)
{
    return ! cards.empty() && cards.back().rolled && cards.back().recipe.seed >= firstRolledSeed;
}

//======================================================================================================================
/** For a song of which the dice find no similar version. */
static void rollSpentSong (Workspace& workspace, Sammler& log, CheckRows& rows)
{
    auto& bar = workspace.view.arrangeView.getVersionBar();
    const auto& cards = workspace.shelf.getState().cards;
    const auto count = cards.size();

    rows.addCheckRow ("Similar starts out not grey", ! bar.isSimilarExhausted());

    bar.onNewSimilarVersion();
    rows.addCheckRow ("64 tries on this song find nothing new, and no card is added",
                      cards.size() == count
                          && log.countLinesStartingWith ("Proposal | dice | nothing new found | 64 tries") == 1);
    rows.addCheckRow ("the tile says \"no more similar ones\" instead of staying silent",
                      isNoteShown (workspace, "no more similar ones"));
    rows.addCheckRow ("and the Similar half goes grey", bar.isSimilarExhausted());
    rows.addCheckRow ("the next click goes on at the next seed",
                      workspace.shelf.getNextDiceSeed() == firstRolledSeed + 64);

    log.clear();
    const auto templateKey = workspace.choices.proposal.templateKey;
    bar.onNewWildVersion();
    rows.addCheckRow ("Wild on the same song appends exactly one card, rolled and wild",
                      cards.size() == count + 1 && cards.back().rolled && cards.back().wild);
    rows.addCheckRow ("and builds no shelf", log.countLinesStartingWith ("Proposal | shelf") == 0);
    rows.addCheckRow ("the sidebar shows the template of the wild card",
                      ! cards.empty() && isTemplateShown (workspace, cards.back().recipe.templateId));
    rows.addCheckRow ("Similar stays grey after Wild", bar.isSimilarExhausted());

    const auto isUndone = workspace.shelf.undoLastShelfChange();
    rows.addCheckRow ("undo takes the wild card away", isUndone && cards.size() == count && ! hasWildCard (cards));
    rows.addCheckRow ("and the old template is back in the sidebar", isTemplateShown (workspace, templateKey));

    workspace.rebuild.rebuildVersions();
    rows.addCheckRow ("a new shelf takes the grey of Similar back", ! bar.isSimilarExhausted());
}

//======================================================================================================================
static void rollWild (Workspace& workspace, Sammler& log, CheckRows& rows)
{
    const auto& state = workspace.shelf.getState();
    const auto& cards = state.cards;
    const auto count = cards.size();
    const auto shownBefore = state.shownIndex;
    const auto templateBefore = workspace.choices.proposal.templateKey;
    const auto recipeBefore = cards[(size_t) std::max (shownBefore, 1) - 1].recipe;

    rows.addCheckRow ("the shelf starts below the dice limit", count < VersionShelf::mostCards);

    log.clear();
    workspace.view.arrangeView.getVersionBar().onNewWildVersion();
    const auto& wild = cards.back();
    rows.addCheckRow ("Wild appends exactly one card and shows it",
                      cards.size() == count + 1 && state.shownIndex == (int) count + 1);
    rows.addCheckRow ("the wild card is marked rolled and wild", isLastRolled (cards) && wild.wild);
    rows.addCheckRow ("Wild builds no shelf", log.countLinesStartingWith ("Proposal | shelf") == 0);
    rows.addCheckRow ("Wild writes one User line and one wild dice line",
                      log.countLinesStartingWith ("User | new version wild | seed") == 1
                          && log.countLinesStartingWith ("Proposal | dice | wild | template") == 1);
    rows.addCheckRow ("the wild card carries its own recipe, not the shown card's",
                      wild.recipe.templateId != recipeBefore.templateId || wild.recipe.bars != recipeBefore.bars
                          || wild.recipe.depth != recipeBefore.depth);
    rows.addCheckRow ("the wild card differs from every other card", isLastCardNew (cards));
    rows.addCheckRow ("the sidebar shows the template of the wild card",
                      isTemplateShown (workspace, wild.recipe.templateId));
    rows.addCheckRow ("the card says wild in its first line", describeShelfCard (wild).endsWith ("wild"));

    const auto& ruler = workspace.view.arrangeView.getRuler();
    rows.addCheckRow ("sections cannot be moved on the wild card, and the ruler says why",
                      ! ruler.isBoundaryEditable()
                          && ruler.getBoundaryLockReason() == "Sections can't be moved on a rolled version.");

    const auto isUndone = workspace.shelf.undoLastShelfChange();
    rows.addCheckRow ("undo takes the wild card away", isUndone && cards.size() == count && ! hasWildCard (cards));
    rows.addCheckRow ("and the old template is back in the sidebar",
                      state.shownIndex == shownBefore
                          && isTemplateShown (workspace, shownBefore == 0 ? templateBefore : recipeBefore.templateId));
}

static void rollSimilar (Workspace& workspace, Sammler& log, CheckRows& rows)
{
    auto& shelf = workspace.shelf;
    const auto& state = shelf.getState();
    const auto& cards = state.cards;
    const auto count = cards.size();
    const auto& onNewSimilarVersion = workspace.view.arrangeView.getVersionBar().onNewSimilarVersion;

    log.clear();
    changeShelf (workspace, [] (auto& changed) { changed.shownIndex = std::max (changed.shownIndex, 1); });
    const auto shownBefore = state.shownIndex;
    shelf.shownGestureOverrides().clear();
    rows.addCheckRow ("a hand edit can be set on the shown card",
                      setGestureOverride (shelf.shownGestureOverrides(), { 9, "Kick.wav", "filter", true }));

    onNewSimilarVersion();
    rows.addCheckRow ("one click appends exactly one card", cards.size() == count + 1);
    rows.addCheckRow ("the new card is the one shown", state.shownIndex == (int) count + 1);
    rows.addCheckRow ("the new card is marked as rolled", isLastRolled (cards));
    rows.addCheckRow ("the new card differs from every other card", cards.size() >= 2 && isLastCardNew (cards));
    rows.addCheckRow ("a click builds no new shelf", log.countLinesStartingWith ("Proposal | shelf") == 0);
    rows.addCheckRow ("a click writes one User line",
                      log.countLinesStartingWith ("User | new version similar | seed") == 1);
    rows.addCheckRow ("the hand edits of the card shown before survive",
                      shelf.gestureOverridesOf (shownBefore).size() == 1);
    rows.addCheckRow ("and the new card starts without them", cards.back().gestureOverrides.empty());
    rows.addCheckRow ("the card says where it comes from", describeShelfCard (cards.back()).endsWith ("rolled"));

    const auto* before = shelf.peekShelfHistory();
    rows.addCheckRow ("undo has the shelf as it was before the click",
                      before != nullptr && before->shelf.cards.size() == count
                          && before->shelf.shownIndex == shownBefore && ! hasRolledCard (before->shelf.cards));

    const auto seed = cards.back().recipe.seed;
    const auto countBefore = cards.size();
    onNewSimilarVersion();
    rows.addCheckRow ("a second click goes on at a later seed and never reuses one",
                      shelf.getNextDiceSeed() > seed + 1
                          && (cards.size() == countBefore || cards.back().recipe.seed > seed));
}

static void rollFullShelf (Workspace& workspace, CheckRows& rows)
{
    auto& bar = workspace.view.arrangeView.getVersionBar();
    const auto& state = workspace.shelf.getState();
    const auto& cards = state.cards;
    const auto count = cards.size();
    const auto isFull = [&cards] { return cards.size() == VersionShelf::mostCards; };

    workspace.dice.rollSimilarVersion (0);
    rows.addCheckRow ("without a result the tile says \"no more similar ones\"",
                      cards.size() == count && isNoteShown (workspace, "no more similar ones")
                          && bar.isSimilarExhausted());

    const auto firstTitle = cards.front().title();
    const auto shownBefore = state.shownIndex;
    changeShelf (workspace,
                 [] (auto& changed)
                 {
                     const auto last = changed.cards.back();
                     changed.cards.resize (VersionShelf::mostCards, last);
                 });

    bar.onNewSimilarVersion();
    rows.addCheckRow ("a full shelf gets no card and the tile says \"Shelf full\"",
                      isFull() && isNoteShown (workspace, "Shelf full"));
    rows.addCheckRow ("and nothing is dropped from the front",
                      cards.front().title() == firstTitle && state.shownIndex == shownBefore);

    bar.onNewWildVersion();
    rows.addCheckRow ("a full shelf gets no wild card either, and says \"Shelf full\"",
                      isFull() && workspace.shelf.getLastNote() == "Shelf full");
}

//======================================================================================================================
void runDiceCheck (Workspace& workspace, const juce::var& report)
{
    const auto option = checkOption ("TARNIK_CHECK_DICE");

    if (option.isEmpty())
        return;

    const auto& bar = workspace.view.arrangeView.getVersionBar();
    CheckRows rows;
    rows.addCheckRow ("fixture has a built shelf", hasShelf (workspace));
    rows.addCheckRow ("both dice callbacks are wired",
                      bar.onNewSimilarVersion != nullptr && bar.onNewWildVersion != nullptr);

    if (! rows.haveAllPassed())
        return setJson (report, "dice_checks", rows.json);

    Sammler log (workspace);

    if (option == "nothing")
    {
        rollSpentSong (workspace, log, rows);
        return setJson (report, "dice_checks", rows.json);
    }

    rollWild (workspace, log, rows);
    rollSimilar (workspace, log, rows);
    rollFullShelf (workspace, rows);
    setJson (report, "dice_checks", rows.json);
    setJson (report, "dice_log", log.getLines().joinIntoString ("\n"));
}
