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

}  // namespace

Log FacebookAuthManager::LogChannel() { return Log(LogChannels::Console("auth", LogLevel::All)); }

Task<> FacebookAuthManager::Initialize(bool userConsent) {
    const Task<bool> initializing = fbAuth.Init(userConsent);
    if (!co_await initializing) co_return;
    Sdk().ActivateApp();
    Sdk().SetUserId(QuvoBackendService::Instance().userID);
    const Task<std::string> opening = Sdk().GetAppLink();
    TakeAppLink(co_await opening);
    const Task<std::string> deferred = Sdk().FetchDeferredAppLink();
    TakeAppLink(co_await deferred);
    const Task<> friends = GetFriends();
    co_await friends;
}

void FacebookAuthManager::TakeAppLink(const std::string& link) const {
    LogInfo("DeepLinkCallback - {}", link);
    const auto campaign = QueryValue(link, "campaign_name");
    if (!campaign) return;
    LogInfo("campaign_name - {}", *campaign);
    Preferences::SetText("campaign_name", *campaign);
}

Task<std::optional<FacebookCredentials>> FacebookAuthManager::LoginFB() {
    std::vector<std::string> permissions{"public_profile", "email"};
    if (LoadedGameConfigurations::Instance().miscellaneousConfigs->FeatureSwitchConfig.FriendsLBEnabled)
        permissions.insert(permissions.begin(), "user_friends");
    try {
        const Task<FacebookCredentials> asking = fbAuth.RequestCredentials({}, permissions);
        co_return co_await asking;
    } catch (const std::exception&) {
        LogCaught("LoginFB");
    }
    co_return std::nullopt;
}

std::string FacebookAuthManager::PlayerName() const { return IsConnected() ? Sdk().CurrentProfileName() : ""; }

Task<> FacebookAuthManager::GetFriends() {
    if (!Sdk().IsLoggedIn()) co_return;
    try {
        const Task<std::vector<std::string>> asking = Sdk().GetFriends();
        QuvoAuthenticationManager::Instance().SocialBefriend(facebookProvider, co_await asking);
    } catch (const std::exception&) {
        LogCaught("GetFriends");
    }
}

}  // namespace brisklane
