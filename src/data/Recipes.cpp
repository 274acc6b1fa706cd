/*
 * Files a recipe under its id, its output and its first ingredient, where the earliest recipe
 * keeps the place.
 */
#include "data/Recipes.h"

bool ACompositeLoader::AddData(ACompositeData compositeData) {
    const ACompositeData* const recipe = recipes.Add(compositeData.contentID, std::move(compositeData));
    if (!recipe || !byOutput.try_emplace(recipe->gainedItemID, recipe).second) return false;
    // front() below needs at least one ingredient.
    if (recipe->neededItems.empty()) return false;
    byFirstInput.try_emplace(recipe->neededItems.front().first, recipe);
    return true;
}
