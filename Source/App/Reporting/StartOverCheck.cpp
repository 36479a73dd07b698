#include "Reporting/StartOverCheck.h"

/** Builds a new shelf in place of one that holds a rolled card. */
static void replaceRolledShelf (Workspace& workspace, Sammler& log, CheckRows& rows)
{
    auto& bar = workspace.view.arrangeView.getVersionBar();
    const auto& state = workspace.shelf.getState();
    const auto& cards = state.cards;
    const auto count = cards.size();
    const auto firstTemplate = cards.front().recipe.templateId;

    log.clear();
    bar.onNewWildVersion();
    const auto hasWildCard = [&] { return cards.size() == count + 1 && cards.back().wild; };
    const auto isRolled = hasWildCard();
    rows.addCheckRow ("Wild appends one card first (the shelf to start over from)", isRolled);

    if (! isRolled)
        return;

    const auto wildTemplate = cards.back().recipe.templateId;
    rows.addCheckRow ("the wild card is shown, its template stands in the sidebar",
                      state.shownIndex == (int) count + 1 && isTemplateShown (workspace, wildTemplate));

    log.clear();
    bar.onStartOver();
    rows.addCheckRow ("Start over writes its User line and builds exactly one shelf",
                      log.countLinesStartingWith ("User | start over") == 1
                          && log.countLinesStartingWith ("Proposal | shelf") == 1);
    rows.addCheckRow ("the new shelf has no rolled or wild card, and the dice start again",
                      ! cards.empty()
                          && std::ranges::none_of (cards, [] (const auto& card) { return card.rolled || card.wild; })
                          && workspace.shelf.getNextDiceSeed() == 16 && areNumberedFromOne (cards));
    rows.addCheckRow ("(the wild card's template differs from the old shelf's, so the next line can fail)",
                      wildTemplate != firstTemplate);
    rows.addCheckRow ("it was built from the settings on the right: the wild card's template",
                      isTemplateShown (workspace, wildTemplate));

    const auto isBack = workspace.shelf.undoLastShelfChange();
    rows.addCheckRow ("undo brings the old shelf with its wild card back", isBack && hasWildCard());
}

/** Rolls until the shelf is full. Where the dice find nothing new, copies take the rest of it. */
static void fillShelf (Workspace& workspace)
{
    const auto& cards = workspace.shelf.getState().cards;

    for (std::size_t before = 0; cards.size() < VersionShelf::mostCards && cards.size() != before;)
    {
        before = cards.size();
        workspace.view.arrangeView.getVersionBar().onNewWildVersion();
    }

    changeShelf (workspace,
                 [] (auto& changed)
                 {
                     while (changed.cards.size() < VersionShelf::mostCards)
                     {
                         auto copy = changed.cards[changed.cards.size() % 3];
                         copy.number = changed.nextVersionNumber++;
                         changed.cards.push_back (std::move (copy));
                     }
                 });
}

static void rollOnFullShelf (Workspace& workspace, CheckRows& rows)
{
    auto& bar = workspace.view.arrangeView.getVersionBar();
    const auto isFull = [&] { return workspace.shelf.getState().cards.size() == VersionShelf::mostCards; };
    const auto saysFull = [&] { return workspace.shelf.getLastNote() == "Shelf full"; };

    rows.addCheckRow ("the shelf is full", isFull());
    bar.onNewWildVersion();
    rows.addCheckRow ("a full shelf says \"Shelf full\" and gets no card", saysFull() && isFull());
    rows.addCheckRow ("and the tile hint names the way out",
                      bar.getTileTooltip().contains ("20 versions is the most")
                          && bar.getTileTooltip().contains ("Delete cards or start over"));

    bar.onDeleteVersion (5);
    rows.addCheckRow ("after a delete the tile hint is the usual one again",
                      ! bar.getTileTooltip().contains ("is the most"));
    bar.onNewWildVersion();
    rows.addCheckRow ("and Wild attaches a card again", ! saysFull() && isFull());

    bar.onDeleteVersion (5);
    bar.onNewSimilarVersion();
    rows.addCheckRow ("Similar no longer answers \"Shelf full\"", ! saysFull());
}

static void keepLastCard (Workspace& workspace, Sammler& log, CheckRows& rows)
{
    auto& bar = workspace.view.arrangeView.getVersionBar();
    const auto& cards = workspace.shelf.getState().cards;
    bar.onStartOver();

    while (cards.size() > 1)
        bar.onDeleteVersion (1);

    log.clear();
    bar.onDeleteVersion (1);
    rows.addCheckRow ("the last built card cannot be deleted: no change, no User line, not deletable",
                      cards.size() == 1 && log.countLinesStartingWith ("User | delete version") == 0
                          && ! workspace.shelf.canDeleteVersion (1) && ! bar.canDeleteCard (1));
}

void checkStartOver (Workspace& workspace, Sammler& log, CheckRows& rows)
{
    replaceRolledShelf (workspace, log, rows);
    fillShelf (workspace);
    rollOnFullShelf (workspace, rows);
    keepLastCard (workspace, log, rows);
}
