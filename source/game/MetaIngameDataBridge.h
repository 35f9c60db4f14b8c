#pragma once

#include <map>
#include <vector>

#include "engine/core/Singleton.h"
#include "game/GameMode.h"
#include "game/ItemsTypes.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

// What the home screens and a level tell each other across the change of scenes: one level, from the popup before it
// until the home screen has shown what it brought. Never saved.
class MetaIngameDataBridge : public engine::Singleton<MetaIngameDataBridge> {
public:
    // The player is about to choose boosters for the next level.
    void BeginLevel(eGameMode mode, int difficultyMultipler);
    // The home screen has shown everything. The mode stays until another level begins: reports still ask for it.
    void EndLevel();

    // --- to the level
    std::vector<BoostType> PreGameBoosterList;           // chosen before the level
    std::vector<BoostType> PreGameInfiniteBoostersList;  // those of them that a running infinite booster pays for
    BoostType FreeBooster = BoostType::None;             // granted by an ad
    eGameMode CurrentModeType = eGameMode::MAIN_PROGRESSION;
    int DifficultyMultipler = 0;  // 2 for a hard level, 3 for a very hard one, else 1
    int PowerRushTierBeforeLevel = 0;

    // --- back to the home screens
    bool PowerRushOpenPopup = false;
    bool LevelCompleted = false;
    int StarsEarned = 0;
    GrantedReward LevelReward;  // what has still to fly in
    int LevelRating = -1;       // 1 when the player likes the level, 0 when not
    bool LoadingMetaFromGame = false;
    bool CheatReload = false;
    bool LangChanged = false;

    // --- what the running level counted
    std::map<int, int> ColorItemsDestroyed;  // by colour
    std::map<ItemsTypes, int> PowerupGenerated;
    std::map<BoostType, int> BoostersUsed;
    std::map<ItemsTypes, int> GameItemsDestroyed;

    bool PreGameBoosterContains(BoostType boost) const;
    bool PreGameInfiniteBoosterContains(BoostType boost) const;
    // False when it is there already.
    bool AddPreGameBooster(BoostType boost);
    bool AddPreGameInfiniteBooster(BoostType boost);
    // Takes it from both lists; only what was chosen can be removed.
    void RemovePreGameBooster(BoostType boost);
    void ClearPregameBoosterList() { PreGameBoosterList.clear(); }
    void ClearPregameInfiniteBoosterList() { PreGameInfiniteBoostersList.clear(); }

    // Counts plain pieces alone: power-ups count when they are made, by UpdateOnPowerupGenerated.
    void UpdateLevelItemsDestroyed(int color, ItemsTypes type, int count);
    void UpdateOnPowerupGenerated(ItemsTypes type, int count);
    void UpdateBoosterUsed(BoostType boostType, int count) { BoostersUsed[boostType] += count; }
    void ClearItemsCollectionData();
};

}  // namespace brisklane
