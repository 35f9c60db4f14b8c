#include "meta_shell/home/SignInRewards.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "game/config/records/RewardsData.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

namespace brisklane {
namespace {

struct Service {
    bool isLinked;  // a sign-in alone may be that of another player, who hasn't continued here
    Saved<bool> UserDataBooleans::*given;
    const char* message;
    int RewardsData::*coins;
    const char* source;  // for analytics
};

bool IsDue(const Service& service) {
    return service.isLinked && !(Player().UserDataBooleans.*service.given) && !Player().IsFtueRunning();
}

// Grant the coins before showing them, so that they don't depend on how the popup is closed.
void Give(const Service& service, PopupOptions options) {
    if (!IsDue(service)) return;
    const GenericRewardData reward{.CoinReward = Rewards().*service.coins};
    const SaveTransaction once;
    Player().UserDataBooleans.*service.given = true;
    // Open the next popup at once, because others could open during a pause.
    const auto show = [coins = GrantReward(reward)] {
        GenericPremiumRewardPopup::Open(coins, LanguageManager::Instance().GetTextFromID("strReward"),
                                        {.forceOpen = true});
    };
    OneActionButtonPopup::OpenLocked({"strFreeGift", service.message, "strCollect", reward.CoinReward}, show, options);
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, service.source, 0);
}

Service Facebook() {
    return {SignIns::Get().IsLinkedWithFacebook(), &UserDataBooleans::FbLoginRewardGiven, "strThankyouFacebookConnect",
            &RewardsData::FbLoginRewardCoins, "fb_authenticated"};
}
Service Google() {
    return {SignIns::Get().IsLinkedWithGoogle(), &UserDataBooleans::GoogleLoginRewardGiven, "strThankyouGoogleConnect",
            &RewardsData::GoogleLoginRewardCoins, "google_authenticated"};
}
Service Apple() {
    return {!Player().AppleUserId.Get().empty(), &UserDataBooleans::AppleLoginRewardGiven, "strThankyouAppleConnect",
            &RewardsData::AppleLoginRewardCoins, "apple_authenticated"};
}

}  // namespace

void ShowFacebookConnectRewardPopup() { Give(Facebook(), {.forceOpen = true}); }
void ShowGoogleConnectRewardPopup() { Give(Google(), {.forceOpen = true}); }
void ShowAppleConnectRewardPopup() { Give(Apple(), {.forceOpen = true}); }

Task<> ShowConnectRewardsInTurn() {
    const auto services = [] { return std::array{Facebook(), Google(), Apple()}; };
    if (std::ranges::none_of(services(), IsDue)) co_return;
    // "Thanks for connecting!" also means that the progress is safe.
    const bool isSaved = AWAIT(ProfileBackend::Get().SaveOnline());
    if (!isSaved || !MainUI::Instance()) co_return;
    for (const Service& service : services()) Give(service, {});
}

}  // namespace brisklane
