#pragma once

#include "game/neighbours/Store.h"
#include "game/popups/BasePopup.h"
#include "progression/season_pass/PassPopups.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace brisklane {

class CountDownTimer;

// Sells the premium pass.
class BattlePassActivatePopup : public BasePopup {
public:
    // `bought` follows a purchase.
    static void Open(std::function<void()> bought = {}, bool forceOpen = true);
    // From the panel in a level, which goes once the pass is bought; the level goes on behind the confirmation.
    static void OpenInLevel(SceneObject& panel, SeasonPass::Bought bought);

    void InitData() override;
    void CloseAsOutdated() override;
    void ActivateDelegate();

    Ref<CountDownTimer> timer;  // counts by itself; the season's bundles name it for older games
    Ref<Button> activateBtn;
    Ref<Label> buyText;
    Ref<SceneObject> outOfMoveTag;  // with what the level gets
    Ref<Label> moveCountText;

private:
    void UpdatePrice();
    void Thank();

    bool isThanked = false;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatePopup, (BasePopup),
                      (timer, activateBtn, buyText, outOfMoveTag, moveCountText, ActivateDelegate))

// For a screen that offers the pass: `thank` follows when it comes though no popup sells it now. A parent has paid, for
// instance.
void WhenPassComes(Component& screen, std::function<void()> thank);

// Thanks for the purchase.
class BattlePassActivatedPopup : public BasePopup {
public:
    static void Open(SeasonPass::Bought inLevel = {});

    void InitData() override;
    void OnClose(Completion cb) override;

    Ref<SceneObject> outOfMoveTag;
    Ref<Label> moveCountText;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatedPopup, (BasePopup), (outOfMoveTag, moveCountText))

}  // namespace brisklane
