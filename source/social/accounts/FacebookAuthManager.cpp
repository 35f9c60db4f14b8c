#include "social/accounts/FacebookAuthManager.h"

#include <boost/algorithm/string/split.hpp>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/AccountRecords.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "foundation/logging/LogChannels.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/CurrentPlayer.h"
#include "social/accounts/FriendsBook.h"

namespace brisklane {
namespace {

FacebookSdk& Sdk() { return FacebookSdk::Instance(); }

// The value of "…?key=value&other=…".
std::optional<std::string> QueryValue(const std::string& link, const std::string& key) {
    const std::size_t query = link.find('?');
    if (query == link.npos) return {};
    std::vector<std::string> parts;
    boost::split(parts, link.substr(query + 1, link.find('#') - query - 1), [](char sign) { return sign == '&'; });
    for (const std::string& part : parts)
        if (part.starts_with(key + "=")) return part.substr(key.size() + 1);
    return {};
}

void TakeAppLink(const std::string& link) {
    LogInfo("DeepLinkCallback - {}", link);
    const auto campaign = QueryValue(link, "campaign_name");
    if (!campaign) return;
    LogInfo("campaign_name - {}", *campaign);
    Preferences::SetText("campaign_name", *campaign);
}

}  // namespace

Log FacebookAuthManager::LogChannel() { return Log(LogChannels::Console("auth", LogLevel::All)); }

Task<> FacebookAuthManager::Initialize(bool userConsent) {
    const Task<bool> initializing = fbAuth.Init(userConsent);
    if (!co_await initializing) co_return;
    const Task<> greeting = GreetSdk();
    co_await greeting;
    const Task<> friends = GetFriends();
    co_await friends;
}

Task<> FacebookAuthManager::GreetSdk() {
    Sdk().ActivateApp();
    Sdk().SetUserId(QuvoBackendService::Instance().userID);
    const Task<std::string> opening = Sdk().GetAppLink();
    TakeAppLink(co_await opening);
    const Task<std::string> deferred = Sdk().FetchDeferredAppLink();
    TakeAppLink(co_await deferred);
}

// Until the kit has started there is nobody to tell: its start does it.
void FacebookAuthManager::TellWhoPlays() {
    if (!Sdk().IsInitialized()) return;
    fbAuth.SetConsent(CurrentPlayer::MayBeTracked());
    Sdk().SetUserId(QuvoBackendService::Instance().userID);
}

Task<std::optional<FacebookCredentials>> FacebookAuthManager::LoginFB() {
    std::vector<std::string> permissions{"public_profile", "email"};
    if (LoadedGameConfigurations::Instance().miscellaneousConfigs->FeatureSwitchConfig.FriendsLBEnabled)
        permissions.insert(permissions.begin(), "user_friends");
    try {
        const Task<FacebookCredentials> asking = fbAuth.RequestCredentials({}, permissions);
        co_return co_await asking;
    } catch (const std::exception&) {
        LogCurrentException("LoginFB");
    }
    co_return std::nullopt;
}

std::string FacebookAuthManager::PlayerName() const { return IsConnected() ? Sdk().CurrentProfileName() : ""; }

void FacebookAuthManager::LogOut() {
    FriendsBook::Instance().Close();
    fbAuth.Disconnect();
}

Task<> FacebookAuthManager::GetFriends() {
    const Task<bool> reading = FriendsBook::Instance().GetFriends();
    if (co_await reading)
        QuvoAuthenticationManager::Instance().SocialBefriend(facebookProvider, *FriendsBook::Instance().Ids());
}

Task<> FacebookAuthManager::AskForFriends() {
    try {
        const Task<FacebookSdk::LoginResult> asking = Sdk().LogInWithReadPermissions({"user_friends"});
        co_await asking;
    } catch (const std::exception&) {
        LogCurrentException("AskForFriends");
    }
    if (!FriendsBook::MayBeRead()) co_return;
    const Task<> reading = GetFriends();
    co_await reading;
}

}  // namespace brisklane
