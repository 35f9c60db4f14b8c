#pragma once

#include <vector>

#include "board/BoardTypes.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

namespace brisklane {

struct GeneratedItem {
    // DIRECT_COLLECT flies straight to its goal. All other types replace a plain piece on the board.
    ItemsTypes itemType = ItemsTypes::DIRECT_COLLECT;
    TargetType targetType = TargetType::NONE;
    const char* sprite = "";
    int ingredientVariant = 0;
    int itemSpecialPrefabIndx = -1;
    int itemLayer = 0;
    // True if no goal needs more of this item.
    bool bTargetReached = false;
};

// A change to another stage that the generator makes by itself between two moves.
struct AutoTransitionData {
    int fromStage = 0;
    int toStage = 0;
};

// The description of an item generator (see `ItemGeneratorPrefabs`). Each hit takes it to the next stage. After the
// last stage, it starts again with the first one.
struct ItemGeneratorPrefab {
    // Its number in level texts.
    int prefabIndx = 0;
    SquareTypes type = SquareTypes::ItemGen_01;
    // The items that it releases: one for each hit in the last stages, in this order.
    std::vector<GeneratedItem> itemsGenerated;
    const char* sprite = "";
    // Its image while it is closed, if it can close.
    const char* closedSprite = nullptr;
    int stages = 1;
    int colSpan = 2;
    int rowSpan = 2;
    // The maximum number of items in a level, or 0 for no limit.
    int Capacity = 0;
    // True if it leaves the board when it is done. Otherwise it stays, but stops working.
    bool destructible = false;
    bool hitByPowerupOnly = false;
    // True if a blast takes it through all stages at once.
    bool bDispenseOnPwup = false;
    std::vector<AutoTransitionData> autoTransitions = {};
    // True if `autoTransitions` only happen after a move that didn't hit the generator.
    bool autoTransiOnlyIfNotHit = false;
    // The stages in which it is closed, so that hits have no effect.
    std::vector<int> stagesNoTrasitionOnHit = {};
    // True if it stays in its last stage and releases more items there, instead of starting again.
    bool staysInLastStage = false;
    // How many hits propellers aim at the generator for a goal. `Share` is the goal's number of items divided by the
    // number of generators of this kind. `ShareOnEachCell` aims that many hits at each of its cells.
    enum class PropellerHits { Share, ShareOnEachCell, AllStagesForShare, ShareUpToTwo, AllStages, StagesLeft };
    PropellerHits propellerHits = PropellerHits::Share;

    int FirstReleaseStage() const { return stages - static_cast<int>(itemsGenerated.size()); }
};

const std::vector<ItemGeneratorPrefab>& ItemGeneratorPrefabs();

}  // namespace brisklane
