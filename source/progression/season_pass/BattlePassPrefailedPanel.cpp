/*
 * Offers the premium pass beside a failed level and shows what the level would gain. The panel
 * destroys itself when the pass is sold or the round changes, and also when a tap finds that there
 * is nothing left to sell.
 */
#include "progression/season_pass/BattlePassPrefailedPanel.h"

#include "engine/scene/Describe.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PassPopups.h"
#include "progression/season_pass/PassSale.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassPrefailedPanel);

void BattlePassPrefailedPanel::Start() {
    PassSale::Instance().Sold.Add(this, &BattlePassPrefailedPanel::Leave);
    BattlePassManager::Instance().RoundChanged.Add(this, &BattlePassPrefailedPanel::Leave);
    // The text is set once, so PassSale must already know the level when the panel starts.
    moveCountText->text = PassSale::Instance().GainText();
}

void BattlePassPrefailedPanel::Leave() { Object().Destroy(); }

void BattlePassPrefailedPanel::ActivateDelegate() {
    BattlePassManager& pass = BattlePassManager::Instance();
    if (pass.IsBattlePassActive() && !pass.IsPremiumPassActivated())
        OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP, {}, {.forceOpen = true});
    else
        Leave();  // the player got the pass from other progress
}

}  // namespace brisklane
