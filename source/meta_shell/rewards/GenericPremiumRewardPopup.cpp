/*
 * Shows an amount of coins under a title, lets them fly to their counter and then closes itself.
 * InitData fills in the texts, and the flight starts only when the popup has fully opened. Nothing
 * is granted on this path, so the caller passes coins that were granted before.
 */
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/rewards/RewardFlights.h"

namespace brisklane {

DESCRIBE_COMPONENT(GenericPremiumRewardPopup);

namespace {

struct Contents {
    GrantedReward coins;
    std::string title;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (coins, title))

}  // namespace

void GenericPremiumRewardPopup::Open(GrantedReward coins, std::string title, PopupOptions options) {
    PopupManager::Open(eGamePopups::GENERIC_PREMIUM_REWARD, PackArguments(Contents{std::move(coins), std::move(title)}),
                       options);
}

const PopupSample sample({eGamePopups::GENERIC_PREMIUM_REWARD}, [](auto) {
    GenericPremiumRewardPopup::Open(GrantReward({.CoinReward = 1500}),
                                    LanguageManager::Instance().GetTextFromID("strDailyGift"));
});

void GenericPremiumRewardPopup::InitData() {
    const auto given = UnpackArguments<Contents>();
    coinsValue->text = "+" + given.coins.Of(RewardKind::Coins).AmountText();
    headingTxt->text = given.title;
}

void GenericPremiumRewardPopup::OnPopupOpenComplete() {
    // The arguments are unpacked a second time, since InitData keeps no copy. The callback holds
    // the popup weakly, because it may be gone when the coins land.
    FlyReward(UnpackArguments<Contents>().coins.Of(RewardKind::Coins), *coinObject, [self = WeakRef(this)] {
        if (self) self->ClosePopup(false);
    });
}

}  // namespace brisklane
