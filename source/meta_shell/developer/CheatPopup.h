#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

// The developer menu. It changes the player's progress and settings of this device. Most changes are applied when it
// closes, and the game then restarts if necessary.
class CheatPopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});

    // Destroys the popup unless this is a debug build.
    void Wake() override;
    void InitData() override;
    void ClosePopup(bool playSound) override;

    void OnInputEnd(std::string text);
    void OnLevelMinus();
    void OnLevelPlus();
    void OnCoinsPlus();
    void OnSuppliesPlus();
    void OnAreaMinus() { ChangeArea(-1); }
    void OnAreaPlus() { ChangeArea(1); }
    void OnQuestMilestoneMinus() { ChangeMilestone(-1); }
    void OnQuestMilestonePlus() { ChangeMilestone(1); }
    void OnPassMinus() { ChangePassTier(-1); }
    void OnPassPlus() { ChangePassTier(1); }
    void OnPowerRushPlus();
    void EndBattlePassEvent();

    WeakRef<InputField> levelTxt;
    WeakRef<Label> coinsBalanceTxt, suppliesBalanceTxt, areaIndexTxt, questMilestoneTxt, passTierTxt, powerRushTierTxt;
    WeakRef<SceneObject> questMilestoneGO;
    WeakRef<SceneObject> switches;
    WeakRef<ToggleGroup> segmentObj;  // has a toggle for each segment of players, by its name
    Template toggle;

private:
    void AddSwitches();
    void AddSegments();
    void ShowNumbers();
    void ChangeArea(int step);
    void ChangeMilestone(int step);
    void ChangePassTier(int step);
    void Apply();
    void ApplyBalances();
    void ApplyLevel();
    void ApplySwitches();
    void ApplySegment();

    int level = 1;
    int stars = 0;  // to add for the new level
    int coins = 0;
    int supplies = 0;
    int area = 0;
    int firstArea = 0;
    int milestone = 0;
    bool needsRestart = false;
};
BOOST_DESCRIBE_STRUCT(CheatPopup, (BasePopup),
                      (levelTxt, coinsBalanceTxt, suppliesBalanceTxt, areaIndexTxt, questMilestoneTxt, passTierTxt,
                       powerRushTierTxt, questMilestoneGO, switches, segmentObj, toggle, OnInputEnd, OnLevelMinus,
                       OnLevelPlus, OnCoinsPlus, OnSuppliesPlus, OnAreaMinus, OnAreaPlus, OnQuestMilestoneMinus,
                       OnQuestMilestonePlus, OnPassMinus, OnPassPlus, OnPowerRushPlus, EndBattlePassEvent))

}  // namespace brisklane
