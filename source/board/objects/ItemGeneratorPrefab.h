#pragma once

#include <vector>

#include "board/BoardTypes.h"

namespace brisklane {

// What a generator gives.
struct GeneratedItem {
    // DIRECT_COLLECT flies straight to its goal; all others take the place of a plain piece.
    ItemsTypes itemType = ItemsTypes::DIRECT_COLLECT;
    TargetType targetType = TargetType::NONE;
    const char* sprite = "";
    int ingredientVariant = 0;
    int itemSpecialPrefabIndx = -1;
    int itemLayer = 0;
};

// An item generator as the list of ItemGeneratorPrefabs describes it. Every hit brings it one stage further; the hit in
// its last stage gives the item.
struct ItemGeneratorPrefab {
    // Of its cells.
    SquareTypes type = SquareTypes::ItemGen_01;
    GeneratedItem item;
    const char* sprite = "";
    int stages = 1;
    int colSpan = 2;
    int rowSpan = 2;
    // Gives no more than that in a level; 0 for no limit.
    int Capacity = 0;
    // It leaves when it is done. Others stay where they are and rest.
    bool destructible = false;
    bool hitByPowerupOnly = false;
    // A blast brings it to its last stage at once.
    bool bDispenseOnPwup = false;
    // Opens and closes with every move that doesn't hit it; while it is closed, hits do nothing.
    bool opensAndCloses = false;
};

// Level texts name them by their place in this list.
const std::vector<ItemGeneratorPrefab>& ItemGeneratorPrefabs();

}  // namespace brisklane
