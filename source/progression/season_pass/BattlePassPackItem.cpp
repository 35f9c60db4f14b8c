#include "progression/season_pass/BattlePassPackItem.h"

#include "engine/scene/Describe.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/neighbours/Store.h"
#include "meta_shell/MainUI.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(BattlePassPackItem);

namespace {

BattlePassManager& Pass() { return BattlePassManager::Instance(); }

}  // namespace

bool BattlePassPackItem::IsOffered() {
    return Pass().IsBattlePassActive() && !Pass().IsPremiumPassActivated() && !Pass().IsPiggyCollected();
}

void BattlePassPackItem::Start() {
    UpdateUI();
    PurchaseService::Instance().Initialized.Add(this, &BattlePassPackItem::UpdateUI);
    Purchases::Get().Delivered.Add(Ref<Referable>(this), [this](const PurchaseOutcome&) {
        if (!IsOffered()) Object().SetActive(false);
    });
}

void BattlePassPackItem::UpdateUI() {
    const std::string* picture = Pass().Bundle() ? Pass().Bundle()->File("special1_corvanepass.png") : nullptr;
    if (picture) bg->sprite = Sprite::FromImage(*picture);
    packPriceText->text = PriceText(Pass().IAPProductId());
}

void BattlePassPackItem::OnActivate() {
    if (!IsOffered()) return Object().SetActive(false);
    BattlePassActivatePopup::Open(
        [] {
            if (MainUI::Instance()) MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
        },
        false);
}

}  // namespace brisklane
