/*
 * Runs the Facebook side of an account: it starts the SDK, signs the player in and out, and passes
 * friends on to the backend. `Initialize` goes on to `SetUpSdk` and `GetFriends` only if the
 * authentication has started. Exceptions from sign-in and permission requests are logged here and
 * don't reach the caller.
 */
#include "social/accounts/FacebookAuthManager.h"

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/AccountRecords.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/network/UriExtensions.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/CurrentPlayer.h"
#include "social/accounts/FriendsCache.h"

namespace brisklane {
namespace {

void SaveCampaignName(const std::string& link) {
    LogInfo("DeepLinkCallback - {}", link);
    const auto campaign = UriExtensions::QueryValue(link, "campaign_name");
    // A link without the parameter leaves an earlier stored name in place.
    if (!campaign) return;
    LogInfo("campaign_name - {}", *campaign);
    Preferences::SetText("campaign_name", *campaign);
}

}  // namespace

Log FacebookAuthManager::LogChannel() { return Log(LogChannels::Console("auth", LogLevel::All)); }

Task<> FacebookAuthManager::Initialize(bool userConsent) {
    if (!AWAIT(fbAuth.Init(userConsent))) co_return;
    AWAIT(SetUpSdk());
    AWAIT(GetFriends());
}

Task<> FacebookAuthManager::SetUpSdk() {
    Facebook().ActivateApp();
    Facebook().SetUserId(Session().userID);
    SaveCampaignName(AWAIT(Facebook().GetAppLink()));
    // Comes second, so its campaign name replaces that of the first link if both carry one.
    SaveCampaignName(AWAIT(Facebook().FetchDeferredAppLink()));
}

// Does nothing before the SDK has started, because the start reports the player anyway.
void FacebookAuthManager::ReportPlayer() {
    if (!Facebook().IsInitialized()) return;
    fbAuth.SetConsent(CurrentPlayer::MayBeTracked());
    Facebook().SetUserId(Session().userID);
}

Task<std::optional<FacebookCredentials>> FacebookAuthManager::LoginFB() {
    std::vector<std::string> permissions{"public_profile", "email"};
    // Goes to the front, which gives `user_friends`, `public_profile`, `email` when the friends
    // feature is on. With it off, the player isn't asked for the friends.
    if (Miscellaneous().FeatureSwitchConfig.FriendsLBEnabled) permissions.insert(permissions.begin(), "user_friends");
    try {
        co_return AWAIT(fbAuth.RequestCredentials({}, permissions));
    } catch (const std::exception&) {
        LogCurrentException("LoginFB");
    }
    co_return std::nullopt;
}

std::string FacebookAuthManager::PlayerName() const { return IsConnected() ? Facebook().CurrentProfileName() : ""; }

void FacebookAuthManager::LogOut() {
    FriendsCache::Instance().Close();
    fbAuth.Disconnect();
}

Task<> FacebookAuthManager::GetFriends() {
    // The ids are read only after a successful load; after a failure, the backend isn't told
    // anything.
    if (AWAIT(FriendsCache::Instance().GetFriends()))
        AccountLinks().SocialBefriend(facebookProvider, *FriendsCache::Instance().Ids());
}

Task<> FacebookAuthManager::RequestFriendsPermission() {
    try {
        AWAIT(Facebook().LogInWithReadPermissions({"user_friends"}));
    } catch (const std::exception&) {
        LogCurrentException("RequestFriendsPermission");
    }
    // The permission itself decides, not the outcome of the request. A player who declines ends
    // here, while one who already granted it gets the friends even if the request threw.
    if (!FriendsCache::HasFriendsPermission()) co_return;
    AWAIT(GetFriends());
}

}  // namespace brisklane
