#include "meta_shell/home/SignInRewards.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/motion/Tween.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/RewardsData.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/neighbours/HomeScreens.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

namespace brisklane {
namespace {

constexpr double showDelay = 0.5;

struct Service {
    Saved<bool> UserDataBooleans::*given;
    const char* message;
    int RewardsData::*coins;
    const char* source;  // for the reports
};

void Collect(const Service& service, int coins) {
    Saved<bool>& given = LocalDataManager::Instance().UserData.UserDataBooleans.*service.given;
    if (given) return;
    const GenericRewardData reward{.CoinReward = coins};
    {
        const SavedTogether once;
        given = true;
        GrantReward(reward);
    }
    PopupManager::Instance()->CallLater(showDelay, [coins] {
        GenericPremiumRewardPopup::Open(coins, LanguageManager::Instance().GetTextFromID("strReward"),
                                        {.forceOpen = true});
    });
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, service.source, 0);
}

void Offer(bool isSignedIn, const Service& service) {
    UserData& player = LocalDataManager::Instance().UserData;
    if (!isSignedIn || player.UserDataBooleans.*service.given || player.IsFtueRunning()) return;
    const int coins = (*LoadedGameConfigurations::Instance().rewardConfig).*service.coins;
    OneActionButtonPopup::Open({"strFreeGift", service.message, "strCollect", coins},
                               [service, coins] { Collect(service, coins); }, {.forceOpen = true});
}

}  // namespace

void ShowFacebookConnectRewardPopup() {
    Offer(SignIns::Get().IsSignedInWithFacebook(), {&UserDataBooleans::FbLoginRewardGiven, "strThankyouFacebookConnect",
                                                    &RewardsData::FbLoginRewardCoins, "fb_authenticated"});
}

void ShowGoogleConnectRewardPopup() {
    Offer(SignIns::Get().IsSignedInWithGoogle(), {&UserDataBooleans::GoogleLoginRewardGiven, "strThankyouGoogleConnect",
                                                  &RewardsData::GoogleLoginRewardCoins, "google_authenticated"});
}

void ShowAppleConnectRewardPopup() {
    Offer(SignIns::Get().IsSignedInWithApple(), {&UserDataBooleans::AppleLoginRewardGiven, "strThankyouAppleConnect",
                                                 &RewardsData::AppleLoginRewardCoins, "apple_authenticated"});
}

}  // namespace brisklane
