#pragma once

#include <map>
#include <vector>

#include "engine/core/Singleton.h"
#include "game/GameMode.h"
#include "game/ItemsTypes.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

// Passes data between the home screens and a level, which are separate scenes. The data belongs to one level: from the
// popup before the level until the home screen has shown its results. Never saved.
class MetaIngameDataBridge : public engine::Singleton<MetaIngameDataBridge> {
public:
    // Call this when the popup before a level opens.
    void BeginLevel(eGameMode mode, int difficultyMultipler);
    // Call this when the home screen has shown all results. Keeps `CurrentModeType`, because reports still need it.
    void EndLevel();

    // --- to the level
    std::vector<BoostType> PreGameBoosterList;
    std::vector<BoostType> PreGameInfiniteBoostersList;  // the subset that an active infinite booster provides for free
    BoostType FreeBooster = BoostType::None;             // granted by an ad
    eGameMode CurrentModeType = eGameMode::MAIN_PROGRESSION;
    int DifficultyMultipler = 0;  // 1, 2 for a hard level, 3 for a very hard one
    int PowerRushTierBeforeLevel = 0;

    // --- back to the home screens
    bool PowerRushOpenPopup = false;
    bool LevelCompleted = false;
    int StarsEarned = 0;
    GrantedReward LevelReward;  // rewards that the home screen still has to show
    int LevelRating = -1;       // 1 if the player likes the level, 0 if not, -1 if not rated
    bool LoadingMetaFromGame = false;
    bool CheatReload = false;
    bool LangChanged = false;

    // --- counted during the level
    std::map<int, int> ColorItemsDestroyed;  // key: colour
    std::map<ItemsTypes, int> PowerupGenerated;
    std::map<BoostType, int> BoostersUsed;
    std::map<ItemsTypes, int> GameItemsDestroyed;

    bool PreGameBoosterContains(BoostType boost) const;
    bool PreGameInfiniteBoosterContains(BoostType boost) const;
    bool AddPreGameBooster(BoostType boost);
    bool AddPreGameInfiniteBooster(BoostType boost);
    // Removes the booster from both lists.
    void RemovePreGameBooster(BoostType boost);
    void ClearPregameBoosterList() { PreGameBoosterList.clear(); }
    void ClearPregameInfiniteBoosterList() { PreGameInfiniteBoostersList.clear(); }

    // Only counts plain pieces. `UpdateOnPowerupGenerated` counts power-ups when they are created.
    void UpdateLevelItemsDestroyed(int color, ItemsTypes type, int count);
    void UpdateOnPowerupGenerated(ItemsTypes type, int count);
    void UpdateBoosterUsed(BoostType boostType, int count);
    void ClearItemsCollectionData();
};

}  // namespace brisklane
