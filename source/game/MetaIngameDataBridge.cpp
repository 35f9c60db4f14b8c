#include "game/MetaIngameDataBridge.h"

#include <algorithm>

#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

const engine::AtForgetting forget([] { MetaIngameDataBridge = {}; });

bool Contains(const std::vector<BoostType>& list, BoostType boost) {
    return std::ranges::find(list, boost) != list.end();
}

bool AddOnce(std::vector<BoostType>& list, BoostType boost) {
    if (Contains(list, boost)) return false;
    list.push_back(boost);
    return true;
}

}  // namespace

bool LevelHandOver::PreGameBoosterContains(BoostType boost) const { return Contains(PreGameBoosterList, boost); }
bool LevelHandOver::PreGameInfiniteBoosterContains(BoostType boost) const {
    return Contains(PreGameInfiniteBoostersList, boost);
}
bool LevelHandOver::AddPreGameBooster(BoostType boost) { return AddOnce(PreGameBoosterList, boost); }
bool LevelHandOver::AddPreGameInfiniteBooster(BoostType boost) { return AddOnce(PreGameInfiniteBoostersList, boost); }

void LevelHandOver::RemovePreGameBooster(BoostType boost) {
    if (std::erase(PreGameBoosterList, boost) > 0) std::erase(PreGameInfiniteBoostersList, boost);
}

void LevelHandOver::UpdateLevelItemsDestroyed(int color, ItemsTypes type, int count) {
    if (type == ItemsTypes::NONE) ColorItemsDestroyed[color] += count;
}
void LevelHandOver::UpdateOnPowerupGenerated(ItemsTypes type, int count) {
    if (type != ItemsTypes::NONE) PowerupGenerated[type] += count;
}

void LevelHandOver::ClearItemsCollectionData() {
    ColorItemsDestroyed.clear();
    GameItemsDestroyed.clear();
    PowerupGenerated.clear();
    BoostersUsed.clear();
}

}  // namespace brisklane
