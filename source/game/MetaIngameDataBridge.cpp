/*
 * Holds the hand-over state around a level. BeginLevel and EndLevel each reset only some of the
 * fields, so neither is a full reset: the booster lists and the counters stay until their own
 * clear methods run. Counts from several levels add up if nobody calls ClearItemsCollectionData in
 * between.
 */
#include "game/MetaIngameDataBridge.h"

#include "engine/core/Lists.h"

namespace brisklane {

using namespace engine;

void MetaIngameDataBridge::BeginLevel(eGameMode mode, int difficultyMultipler) {
    FreeBooster = BoostType::None;
    CurrentModeType = mode;
    DifficultyMultipler = difficultyMultipler;
}

void MetaIngameDataBridge::EndLevel() {
    LevelReward = {};
    LevelCompleted = false;
    StarsEarned = 0;
    LevelRating = -1;
    LoadingMetaFromGame = false;
}

bool MetaIngameDataBridge::PreGameBoosterContains(BoostType boost) const { return Contains(PreGameBoosterList, boost); }
bool MetaIngameDataBridge::PreGameInfiniteBoosterContains(BoostType boost) const {
    return Contains(PreGameInfiniteBoostersList, boost);
}
bool MetaIngameDataBridge::AddPreGameBooster(BoostType boost) { return AddOnce(PreGameBoosterList, boost); }
bool MetaIngameDataBridge::AddPreGameInfiniteBooster(BoostType boost) {
    return AddOnce(PreGameInfiniteBoostersList, boost);
}

void MetaIngameDataBridge::RemovePreGameBooster(BoostType boost) {
    // Erases every occurrence. The infinite list is only touched if the booster was in the main
    // list, so a booster that is in the infinite list alone stays there.
    if (std::erase(PreGameBoosterList, boost) > 0) std::erase(PreGameInfiniteBoostersList, boost);
}

void MetaIngameDataBridge::UpdateLevelItemsDestroyed(int color, ItemsTypes type, int count) {
    // The first access to a colour creates its entry with 0, so counts of 3 and then 2 give 5.
    if (type == ItemsTypes::NONE) ColorItemsDestroyed[color] += count;
}
void MetaIngameDataBridge::UpdateOnPowerupGenerated(ItemsTypes type, int count) {
    if (type != ItemsTypes::NONE) PowerupGenerated[type] += count;
}
void MetaIngameDataBridge::UpdateBoosterUsed(BoostType boostType, int count) { BoostersUsed[boostType] += count; }

void MetaIngameDataBridge::ClearItemsCollectionData() {
    ColorItemsDestroyed.clear();
    GameItemsDestroyed.clear();
    PowerupGenerated.clear();
    BoostersUsed.clear();
}

}  // namespace brisklane
