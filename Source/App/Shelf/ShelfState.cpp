#include "Shelf/ShelfState.h"

#include "Basics/Placeholders.h"

juce::String ShelfCard::title() const
{
    return fillPlaceholders (TRANS ("Version NUM"), { { "NUM", juce::String (number) } });
}

std::optional<ReselectRequest> reselectShownCard (const ShelfState& shelf, bool afterTemplateEdit)
{
    const auto* card = shelf.shownCard();

    if (card == nullptr || ! card->isOrdinary())
        return {};

    return ReselectRequest { card->recipe.seed, card->recipe.depth, card->recipe.bars, afterTemplateEdit };
}

int findReselectedCard (const ReselectRequest& request, const std::vector<ShelfCard>& cards)
{
    for (std::size_t i = 0; i < cards.size(); ++i)
        if (const auto& recipe = cards[i].recipe; cards[i].isOrdinary() && recipe.seed == request.seed
                                                  && recipe.depth == request.depth && recipe.bars == request.bars)
            return static_cast<int> (i) + 1;

    return 0;
}
