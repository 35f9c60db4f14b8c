#pragma once

#include <vector>

#include "board/BoardTypes.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

namespace brisklane {

struct GeneratedItem {
    // DIRECT_COLLECT flies straight to its goal; all others take the place of a plain piece.
    ItemsTypes itemType = ItemsTypes::DIRECT_COLLECT;
    TargetType targetType = TargetType::NONE;
    const char* sprite = "";
    int ingredientVariant = 0;
    int itemSpecialPrefabIndx = -1;
    int itemLayer = 0;
    // Nobody needs any more of it.
    bool bTargetReached = false;
};

// Between two moves a generator may pass into another stage by itself.
struct AutoTransitionData {
    int fromStage = 0;
    int toStage = 0;
};

// An item generator as the list of ItemGeneratorPrefabs describes it. Every hit brings it one stage further, and begins
// anew after the last one.
struct ItemGeneratorPrefab {
    // Its number in level texts.
    int prefabIndx = 0;
    // The kind of its cells.
    SquareTypes type = SquareTypes::ItemGen_01;
    // What it gives: one for each hit in its last stages, in this order.
    std::vector<GeneratedItem> itemsGenerated;
    const char* sprite = "";
    int stages = 1;
    int colSpan = 2;
    int rowSpan = 2;
    // Gives no more than that in a level; 0 for no limit.
    int Capacity = 0;
    // It leaves when it is done. Others stay where they are and rest.
    bool destructible = false;
    bool hitByPowerupOnly = false;
    // A blast brings it through all its stages at once.
    bool bDispenseOnPwup = false;
    std::vector<AutoTransitionData> autoTransitions = {};
    // These transitions wait for a move that doesn't hit it.
    bool autoTransiOnlyIfNotHit = false;
    // The stages in which it is closed: hits do nothing.
    std::vector<int> stagesNoTrasitionOnHit = {};
    // Once in its last stage it gives again and again, without beginning anew.
    bool staysInLastStage = false;
    // How many hits propellers give it for a goal: one for each unit that falls to it when those of its kind share
    // them, or what else. Some count each of their cells for itself.
    enum class HitsWanted { Share, ShareOnEachCell, AllStagesForShare, ShareUpToTwo, AllStages, StagesLeft };
    HitsWanted hitsWanted = HitsWanted::Share;

    // The first stage in which a hit gives something.
    int FirstGivingStage() const { return stages - static_cast<int>(itemsGenerated.size()); }
};

const std::vector<ItemGeneratorPrefab>& ItemGeneratorPrefabs();

}  // namespace brisklane
