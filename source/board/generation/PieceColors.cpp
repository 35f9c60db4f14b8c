/*
 * Chooses colours for pieces, either at random within the level's colour limit or from the level
 * text, and counts the plain pieces made of each colour. GenColor only adds to the counts, also
 * when it recolours a piece, so UpdateItemCounts clears them and counts the board afresh.
 */
#include "board/generation/PieceColors.h"

#include "board/LevelManager.h"

namespace brisklane {

// A piece of the level text is what the text says; all others take any colour of the level.
void PieceColors::GenColor(Item& item, int, bool, bool) {
    item.bGenColorOnStart = false;
    // A piece that is about to become another type keeps its colour and isn't counted.
    if (item.nextType != ItemsTypes::NONE) return;
    int color = GetColBasedOnItemGenConfig();
    if (item.genFrom == GenFrom::LevelItems) {
        const ItemEditor& text = level.GetLevelItem(item.square->cell);
        if (text.type != ItemsTypes::ANY) {
            item.currentType = text.type;
            // Keeps the piece out of the recolouring when LevelGeneration arranges the start
            // board.
            item.bGeneratdFromLevelItems = true;
            color = text.type == ItemsTypes::INGREDIENT ? GetIngredientColor(static_cast<TargetType>(
                                                              text.color + static_cast<int>(TargetType::INGREDIENT1)))
                                                        : text.color;
        }
    }
    item.SetColor(color);
    OnItemGenerated(item.COLOR, item.currentType);
}
void PieceColors::GenColorForNewItems(const std::vector<Ref<Item>>& newItems) {
    for (const Ref<Item>& item : newItems) GenColor(*item);
}
int PieceColors::GetColBasedOnItemGenConfig(const std::vector<int>&) {
    // The clamp keeps the bound between 1 and maxColors, whatever limit the level sets.
    return itemGenRand.Range(0, std::clamp(level.LC.colorLimit, 1, maxColors));
}
int PieceColors::GetColProbBasedOnItemGenConfig(int color) const {
    return level.LC.itemGenConfig[static_cast<int>(level.playerSkillLevel)][color][0];
}
void PieceColors::UpdateColorOccuranceMaximums() {}
void PieceColors::UpdateItemCounts() {
    ClearItemCounts();
    for (const Item* item : level.GetItems()) OnItemGenerated(item->COLOR, item->currentType);
}
void PieceColors::ClearItemCounts() { itemCounts.fill(0); }
void PieceColors::OnItemGenerated(int color, ItemsTypes type) {
    // Power-ups, ingredients and colours outside the array are skipped, which also keeps the index
    // valid.
    if (type == ItemsTypes::NONE && color >= 0 && color < maxColors) ++itemCounts[color];
}

}  // namespace brisklane
