#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(GenericPremiumRewardPopup);

void GenericPremiumRewardPopup::Open(int coins, std::string title, PopupOptions options) {
    PopupManager::Open(eGamePopups::GENERIC_PREMIUM_REWARD, {coins, std::move(title)}, options);
}

void GenericPremiumRewardPopup::InitData() {
    coinsValue->text = "+" + std::to_string(Given<int>(0));
    headingTxt->text = Given<std::string>(1);
}

void GenericPremiumRewardPopup::OnPopupOpenComplete() {
    FlyHome({RewardKind::Coins, Given<int>(0)}, *coinObject, [self = Ref(this)] {
        if (self) self->CloseOnceOnTop(false);
    });
}

}  // namespace brisklane
