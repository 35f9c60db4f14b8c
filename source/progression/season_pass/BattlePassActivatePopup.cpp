#include "progression/season_pass/BattlePassActivatePopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "progression/season_pass/BattlePassIcon.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPrefailedPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassActivatePopup);
DESCRIBE_COMPONENT(BattlePassActivatedPopup);

namespace {

struct Contents {
    std::function<void()> bought;  // in a level: what leaves its panel
    SeasonPass::Bought inLevel;
    bool isInLevel = false;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (bought, inLevel, isInLevel))

BattlePassManager& Pass() { return BattlePassManager::Instance(); }

void ShowFailure(PurchaseFailureReason reason) {
    const bool isPending = reason == PurchaseFailureReason::ExistingPurchasePending;
    OneActionButtonPopup::Open({isPending ? "strDeferredPurchase" : "strFailed",
                                isPending ? "strDeferredPurchaseMsg" : "strIapFailed", "strOkay"},
                               {}, {.forceOpen = true});
}

}  // namespace

void BattlePassActivatePopup::Open(std::function<void()> bought, bool forceOpen) {
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP, InOrder(Contents{std::move(bought), {}, false}), forceOpen);
}
void BattlePassActivatePopup::OpenInLevel(SceneObject& panel, SeasonPass::Bought bought) {
    const auto leave = [panel = Ref(&panel)] {
        if (panel) panel->Destroy();
    };
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP, InOrder(Contents{leave, std::move(bought), true}), true);
}

void BattlePassActivatePopup::InitData() {
    outOfMoveTag->SetActive(GivenInOrder<Contents>().isInLevel);
    moveCountText->text = PassContinueText();
    const std::string price = Purchases::Get().GetProductPriceString(Pass().IAPProductId());
    buyText->text = price.empty() ? LanguageManager::Instance().GetTextFromID("strBuy") : price;
}

// A purchase that is under way still gets its answer.
void BattlePassActivatePopup::CloseAsOutdated() {
    if (!activateBtn->interactable) return;
    const auto given = GivenInOrder<Contents>();
    if (given.isInLevel && given.bought) given.bought();
    BasePopup::CloseAsOutdated();
}

void BattlePassActivatePopup::ActivateDelegate() {
    activateBtn->interactable = false;
    const std::string product = Pass().IAPProductId();
    BattlePassManager::StorePendingPurchase(product);
    // What was paid for is the player's, whatever has become of the popup.
    Purchases::Get().OnPurchaseClicked(
        product,
        [self = Ref(this)](const PurchaseOutcome& outcome) {
            if (outcome.bought && !outcome.transactionId.empty()) Pass().ActivatePremiumPass(outcome.transactionId);
            if (self) self->ShowOutcome(outcome);
        },
        "battle_pass");
}

void BattlePassActivatePopup::ShowOutcome(const PurchaseOutcome& outcome) {
    if (!outcome.bought || outcome.transactionId.empty()) {
        CloseOnceOnTop(true, [reason = outcome.reason] { ShowFailure(reason); });
        return;
    }
    CloseOnceOnTop(true, [given = GivenInOrder<Contents>()] {
        if (given.bought) given.bought();
        BattlePassActivatedPopup::Open(given.inLevel);
    });
}

// What the level gets.
void BattlePassActivatedPopup::Open(SeasonPass::Bought inLevel) {
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATED_POPUP, {std::move(inLevel)}, true);
}

void BattlePassActivatedPopup::InitData() {
    outOfMoveTag->SetActive(static_cast<bool>(Given<SeasonPass::Bought>()));
    moveCountText->text = PassContinueText();
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
}

void BattlePassActivatedPopup::OnClose(Completion cb) {
    BasePopup::OnClose([cb = std::move(cb), inLevel = Given<SeasonPass::Bought>()] {
        if (cb) cb();
        const BattlePassConfigData& config = Pass().ConfigData();
        if (inLevel) inLevel(config.ExtraMoves, config.ExtraTime);
        if (BattlePassIcon::Instance()) BattlePassIcon::Instance()->UpdateIcon(false);  // more rewards are due
    });
}

}  // namespace brisklane
