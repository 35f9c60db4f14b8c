#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

using namespace engine;

class CurrencyCounter;

// The bar with the player's lives, coins and supplies. Rewards fly to it.
class TopHudManager : public SceneInstance<TopHudManager, Duplicate::DestroyOldObject> {
public:
    void UpdateLivesUI();
    CurrencyCounter& Counter(RewardKind currency) const;

    // Lets copies of an object fly between two points in the world. Calls `each` after every landing, and `cb` after
    // the last one.
    static void PlayGenericCollectItem(const SceneObject& obj, std::function<void()> cb, SceneObject& parent,
                                       Vec2 startPos, Vec2 endpos, int itemCount, std::function<void()> each = {});
    // The number of icons that fly for an amount.
    static int GetNumberOfAnimatedIteration(int value);

    Vec2 LivesTargetPosition() const { return IconOf(*livesPanel).WorldPosition(); }
    void BumpLives() const { Bump(*livesPanel); }

    // Expects the panel of the lives or of a currency.
    static SceneObject& IconOf(const SceneObject& panel) { return panel.Need("Bg/icon"); }
    static void Bump(const SceneObject& panel);

    // Shows the lives and the coins above popups that sell or give some. There, they can't be tapped. Returns a
    // function that puts them back, for `OnClosing`.
    static std::function<void()> ShowAbovePopups();
    void DeactiveButtons() { SetButtons(false); }
    void ActiveButtons() { SetButtons(true); }

    void OnAddCoinsButton();
    void OnAddLivesButton();
    void OnSuppliesClick();
    void OnSettingsClick();

    std::vector<WeakRef<Control>> actionBtns;
    WeakRef<SceneObject> livesPanel;
    std::vector<WeakRef<CurrencyCounter>> counters;
    WeakRef<SceneObject> infinity;
    WeakRef<Label> livesCount, livesTimes;
    WeakRef<SceneObject> settingsBtnObj;

    void Start() override;

private:
    void SetButtons(bool on);
    void MoveCounters(bool above);

    Vec2 livesPosition, coinsPosition;  // places in the bar while they are above popups
};
BOOST_DESCRIBE_STRUCT(TopHudManager, (Component),
                      (actionBtns, livesPanel, counters, infinity, livesCount, livesTimes, settingsBtnObj,
                       OnAddCoinsButton, OnAddLivesButton, OnSuppliesClick, OnSettingsClick))

}  // namespace brisklane
