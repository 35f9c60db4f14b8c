#include "progression/season_pass/BattlePassActivatePopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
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
};
BOOST_DESCRIBE_STRUCT(Contents, (), (bought, inLevel))

BattlePassManager& Pass() { return BattlePassManager::Instance(); }

}  // namespace

void BattlePassActivatePopup::Open(std::function<void()> bought, bool forceOpen) {
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP, InOrder(Contents{std::move(bought), {}}), forceOpen);
}
void BattlePassActivatePopup::OpenInLevel(SceneObject& panel, SeasonPass::Bought bought) {
    const auto leave = [panel = Ref(&panel)] {
        if (panel) panel->Destroy();
    };
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP, InOrder(Contents{leave, std::move(bought)}), true);
}

void BattlePassActivatePopup::InitData() {
    Purchases::Get().Delivered.Add(Ref<Referable>(this), [this](const PurchaseOutcome&) {
        if (Pass().IsPremiumPassActivated()) Thank();
    });
    PurchaseService::Instance().Initialized.Add(this, &BattlePassActivatePopup::UpdatePrice);
    outOfMoveTag->SetActive(static_cast<bool>(GivenInOrder<Contents>().inLevel));
    moveCountText->text = PassContinueText();
    UpdatePrice();
}

void BattlePassActivatePopup::UpdatePrice() { buyText->text = PriceText(Pass().IAPProductId()); }

// A purchase that is under way still gets its answer.
void BattlePassActivatePopup::CloseAsOutdated() {
    if (Purchases::Get().IsBuying()) return;
    const auto given = GivenInOrder<Contents>();
    if (given.inLevel && given.bought) given.bought();
    BasePopup::CloseAsOutdated();
}

void BattlePassActivatePopup::ActivateDelegate() {
    if (Pass().IsPremiumPassActivated()) return Thank();
    const Order shown{.ProductId = Pass().IAPProductId(), .SaleId = Pass().EventId(), .Placement = "battle_pass"};
    Purchases::Get().OnPurchaseClicked(shown, [self = Ref(this)](const PurchaseOutcome& outcome) {
        if (!self) return;
        if (outcome.bought) return self->Thank();
        self->FollowWith([reason = outcome.reason] { TellPurchaseFailed(reason, {.forceOpen = true}); });
        self->ClosePopup(true);
    });
}

void BattlePassActivatePopup::Thank() {
    if (std::exchange(isThanked, true)) return;
    FollowWith([given = GivenInOrder<Contents>()] {
        if (given.bought) given.bought();
        BattlePassActivatedPopup::Open(given.inLevel);
    });
    ClosePopup(true);
}

void WhenPassComes(Component& screen, std::function<void()> thank) {
    Purchases::Get().Delivered.Add(Ref<Referable>(&screen), [thank = std::move(thank)](const PurchaseOutcome&) {
        if (Pass().IsPremiumPassActivated() && !Scenes::FindFirst<BattlePassActivatePopup>()) thank();
    });
}

// The popup is given what the level gets.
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
