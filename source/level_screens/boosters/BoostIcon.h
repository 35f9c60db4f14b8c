#pragma once

#include "engine/scene/Component.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

struct BoosterData;

// The button of a tool. It selects the tool, puts it back, or offers to buy some if the player has none.
class BoostIcon : public Component {
public:
    BoostType type = BoostType::None;
    WeakRef<Image> boostIcon;
    WeakRef<SceneObject> unlocksAt;
    WeakRef<Label> unlockLevel;
    WeakRef<SceneObject> indicator;
    WeakRef<Label> boostCount;
    WeakRef<SceneObject> plus;
    WeakRef<SceneObject> freeTxt;
    // Shown while the tool is selected: its glow, and the sign for putting it back.
    WeakRef<SceneObject> activeVFX;
    WeakRef<SceneObject> putDown;
    WeakRef<Button> buttonObj;
    // Plays when boosters are added. It calls `ChangeCountOnAnim`.
    WeakRef<ClipPlayer> animation;

    void UpdateActive(const BoosterData& booster, int playerLevel);
    void ActivateBoost();
    // Called by the plus sign, which replaces the count when no tool is left.
    void OnPlus();
    void ChangeCountOnAnim() { ShowCount(); }
    // Makes the tool free in this level, because a tutorial explains it.
    void SetToInitCount();
    bool IsUnlocked() const { return unlocked; }

    void Wake() override;
    void Update() override;

private:
    void UpdateCount(BoostType kind, bool added);
    void ShowCount();
    bool CanBePressed() const;
    void OpenBoostShop(bool byPlus);
    int BoostCount() const;
    bool IsInfinite() const;

    bool unlocked = false;
};
BOOST_DESCRIBE_STRUCT(BoostIcon, (Component),
                      (type, boostIcon, unlocksAt, unlockLevel, indicator, boostCount, plus, freeTxt, activeVFX,
                       putDown, buttonObj, animation, ActivateBoost, OnPlus, ChangeCountOnAnim))

}  // namespace brisklane
