#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneSingleton.h"

namespace engine {
class Control;
class Label;
}  // namespace engine

namespace brisklane {

using namespace engine;

// The player's lives, coins and supplies above the screens; what is won flies there. "Gems" is the coins' old name.
class TopHudManager : public SceneInstance<TopHudManager, Second::Replaces> {
public:
    void UpdateLivesUI();
    void UpdateGems();
    void UpdateSupplies();
    // While some are on their way the player has more than is shown.
    void UpdateGems(int specificCount);
    void UpdateSupplies(int specificCount);

    // Flies coins to their counter, which counts up with each, from an object's place. `value` is what the player has
    // got already. `cb` is called once, with the last landing; at once when there is nothing to fly. The icons stand
    // below `parent`, or below the counter.
    void PlayCoinsAnimation(const SceneObject& coinPackPanel, std::function<void()> cb, int value,
                            SceneObject* parent = nullptr);
    void PlaySuppliesAnimation(const SceneObject& packPanel, std::function<void()> cb, int value,
                               SceneObject* parent = nullptr);
    // Flies copies of an object between two places of the world. `each` is called with each landing.
    static void PlayGenericCollectItem(const SceneObject& obj, std::function<void()> cb, SceneObject& parent,
                                       Vec2 startPos, Vec2 endpos, int itemCount, std::function<void()> each = {});
    // How many icons fly for an amount.
    static int GetNumberOfAnimatedIteration(int value);

    Vec2 LivesTargetPosition() const { return IconOf(*livesPanel).WorldPosition(); }
    // Something has landed there.
    void BumpLives() const { Bump(*livesPanel); }

    // The lives and the coins alone: for a popup that sells some. They lead nowhere meanwhile.
    void ShowAbovePopups(bool above);
    // While something is built.
    void DeactiveButtons() { SetButtons(false); }
    void ActiveButtons() { SetButtons(true); }

    void OnAddGemsButton();
    void OnAddLivesButton();
    void OnSuppliesClick();
    void OnSettingsClick();

    std::vector<Ref<Control>> actionBtns;
    // Each has its picture at "Bg/icon".
    Ref<SceneObject> livesPanel, gemsPanel, coinsPanel;
    Ref<SceneObject> infinity;
    Ref<Label> livesCount, livesTimes;
    Ref<Label> gemsCount, coinsCount;
    Template gemPrefab, coinPrefab;
    Ref<SceneObject> settingsBtnObj;

    void Start() override;

private:
    struct Currency;
    void Fly(const Currency& currency, Vec2 from, std::function<void()> cb, int value, SceneObject* parent);
    static SceneObject& IconOf(const SceneObject& panel) { return *panel.Find("Bg/icon"); }
    static void Bump(const SceneObject& panel);
    void SetButtons(bool on);

    Vec2 livesPlace, gemsPlace;  // in the bar, while they are shown above the popups
};
BOOST_DESCRIBE_STRUCT(TopHudManager, (Component),
                      (actionBtns, livesPanel, gemsPanel, coinsPanel, infinity, livesCount, livesTimes, gemsCount,
                       coinsCount, gemPrefab, coinPrefab, settingsBtnObj, OnAddGemsButton, OnAddLivesButton,
                       OnSuppliesClick, OnSettingsClick))

}  // namespace brisklane
