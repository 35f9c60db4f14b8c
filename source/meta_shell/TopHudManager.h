#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

using namespace engine;

class CurrencyCounter;

// The player's lives, coins and supplies above the screens; what is won flies there.
class TopHudManager : public SceneInstance<TopHudManager, Duplicate::Replaces> {
public:
    void UpdateLivesUI();
    CurrencyCounter& Counter(RewardKind currency) const;

    // Flies copies of an object between two places of the world. `each` is called with each landing.
    static void PlayGenericCollectItem(const SceneObject& obj, std::function<void()> cb, SceneObject& parent,
                                       Vec2 startPos, Vec2 endpos, int itemCount, std::function<void()> each = {});
    // How many icons fly for an amount.
    static int GetNumberOfAnimatedIteration(int value);

    Vec2 LivesTargetPosition() const { return IconOf(*livesPanel).WorldPosition(); }
    // The lives' icon jumps, as something has landed on it.
    void BumpLives() const { Bump(*livesPanel); }

    // For the panel of the lives or of a currency.
    static SceneObject& IconOf(const SceneObject& panel) { return *panel.Find("Bg/icon"); }
    static void Bump(const SceneObject& panel);

    // Shows the lives and the coins above the popups, for one that sells some. Taps on them do nothing meanwhile.
    void ShowAbovePopups(bool above);
    // The buttons of the bar rest while a decoration is built.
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

    Vec2 livesPlace, coinsPlace;  // in the bar, while they are shown above the popups
};
BOOST_DESCRIBE_STRUCT(TopHudManager, (Component),
                      (actionBtns, livesPanel, counters, infinity, livesCount, livesTimes, settingsBtnObj,
                       OnAddCoinsButton, OnAddLivesButton, OnSuppliesClick, OnSettingsClick))

}  // namespace brisklane
