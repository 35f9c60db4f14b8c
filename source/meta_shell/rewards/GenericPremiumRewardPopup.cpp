#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(GenericPremiumRewardPopup);

namespace {

struct Contents {
    int coins = 0;
    std::string title;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (coins, title))

}  // namespace

void GenericPremiumRewardPopup::Open(int coins, std::string title, PopupOptions options) {
    PopupManager::Open(eGamePopups::GENERIC_PREMIUM_REWARD, InOrder(Contents{coins, std::move(title)}), options);
}

void GenericPremiumRewardPopup::InitData() {
    const auto given = GivenInOrder<Contents>();
    coinsValue->text = "+" + std::to_string(given.coins);
    headingTxt->text = given.title;
}

void GenericPremiumRewardPopup::OnPopupOpenComplete() {
    FlyHome({RewardKind::Coins, GivenInOrder<Contents>().coins}, *coinObject, [self = Ref(this)] {
        if (self) self->ClosePopup(false);
    });
}

}  // namespace brisklane
