#pragma once

#include "engine/scene/Component.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

struct BoosterData;

// The button of one tool: takes it up, puts it down again, and offers more when none is owned.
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
    // While the tool is taken up: its glow, and the sign that puts it down.
    WeakRef<SceneObject> activeVFX;
    WeakRef<SceneObject> putDown;
    WeakRef<Button> buttonObj;
    // Plays when boosters are added, and calls ChangeCountOnAnim.
    WeakRef<ClipPlayer> animation;

    // Shows the tool as it is for a level that begins.
    void UpdateActive(const BoosterData& booster, int playerLevel);
    void ActivateBoost();
    // The plus sign is shown in place of the count when no tool is left.
    void OnPlus();
    void ChangeCountOnAnim() { ShowCount(); }
    // A lesson hands the tool out: it costs nothing in this level.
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
