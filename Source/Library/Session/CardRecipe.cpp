#include "Session/CardRecipe.h"

static juce::String jsonText (const juce::var& value) { return juce::JSON::toString (value, true); }

juce::var sessionCardToJson (const CardRecipe& recipe)
{
    auto* const json = new juce::DynamicObject();
    json->setProperty ("kind", recipe.loop ? "loop" : recipe.special ? "special" : "ordinary");
    json->setProperty ("templateId", recipe.templateId);
    json->setProperty ("seed", recipe.seed);
    json->setProperty ("depth", recipe.depth);
    json->setProperty ("bars", recipe.bars);
    json->setProperty ("rebuild", recipe.rebuild);
    return json;
}

juce::var originalCardToJson()
{
    auto* const json = new juce::DynamicObject();
    json->setProperty ("kind", "original");
    return json;
}

juce::String kindOfRecipe (const juce::var& recipe) { return recipe["kind"].toString(); }

int findRecipeIndex (const juce::Array<juce::var>& recipes, const juce::var& storedRecipe, int storedIndex)
{
    if (storedRecipe.isObject())
        for (int index = 0; index < recipes.size(); ++index)
            if (jsonText (recipes[index]) == jsonText (storedRecipe))
                return index;

    const auto kind = kindOfRecipe (storedRecipe);
    if (kind.isNotEmpty() && juce::isPositiveAndBelow (storedIndex, recipes.size())
        && kindOfRecipe (recipes[storedIndex]) == kind)
        return storedIndex;

    return recipes.isEmpty() ? -1 : 0;
}
