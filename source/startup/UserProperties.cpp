/*
 * Describes the player to the analytics and the audience manager near the end of the start-up.
 * SetUserProperties reads the shared values once into a Common and passes it to the helpers that
 * set the parameters of events and the properties of the player. Then it reports the inventory and
 * the sign-in. The profile, the account and the configuration must be loaded before it runs.
 * SetPlaytimeProperties stands apart, because it needs a PlayerSession.
 */
#include "startup/UserProperties.h"

#include <boost/describe/enum_to_string.hpp>

#include "analytics/AnalyticsManager.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "game/LevelDifficulty.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sessions/PlayerSession.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "privacy_growth/consent/AdvertisingId.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

constexpr auto toPlatform = eAnalyticsEventReportingType::Firebase;
constexpr auto toBoth = eAnalyticsEventReportingType::Both;

// Returns an id that stays with the profile, even if the account changes.
std::string ProfileId() {
    constexpr const char* key = "ProfileUniqueID";
    CustomDataManager& store = *CustomDataManager::Instance();
    // Create the id at the first call and store it in the profile, so that later calls return the
    // same one.
    if (!store.HasKey(key)) store.SetString(key, NewGuid());
    return store.GetString(key, "");
}

std::string NetworkType() {
    switch (Device::InternetReachability()) {
        case Reachability::LocalNetwork:
            return "wifi";
        case Reachability::Carrier:
            return "data";
        case Reachability::None:
            return "offline";
    }
    // Reached only by a value outside the three cases; the network type is then empty.
    return "";
}

std::string GameDataVersion() {
    const std::string& version = LoadedGameConfigurations::Instance().assetBundleConfig->AndroidLevelAssetBundleVersion;
    // An empty version is reported as local, so the property is never blank.
    return version.empty() ? "local" : version;
}

// Each member reads its source when the object is created, so the events and the user properties
// get the same values even if, say, the network changes in between.
struct Common {
    const std::string userId = Player().QuvoUserID;
    const std::string network = NetworkType();
    const std::string gameData = GameDataVersion();
    const std::string experiment = Account().LoadedExperimentName();
    const std::string variant = Account().LoadedVariantName();
};

void SetCommonProperties(const Common& common) {
    ProjectCommonGroupParameters parameters;
    parameters.ProfileId = common.userId;
    parameters.NetworkType = common.network;
    parameters.GameDataVersion = common.gameData;
    parameters.ABList = TextMap{{"experiment", common.experiment}, {"variant", common.variant}};
    try {
        AnalyticsPostEventHelper::SetEventsCommonParams(parameters);
    } catch (const InvalidOperationException& error) {  // thrown after a restart
        LogInfo("{}", error.what());
        // Set the same values one by one instead, so that they aren't lost after a restart. The
        // two entries of ABList become properties of their own.
        AnalyticsManager::SetCommonProperty("profile_id", parameters.ProfileId.Get());
        AnalyticsManager::SetCommonProperty("net_type", parameters.NetworkType.Get());
        AnalyticsManager::SetCommonProperty("game_data_version", parameters.GameDataVersion.Get());
        AnalyticsManager::SetCommonProperty("experiment", common.experiment);
        AnalyticsManager::SetCommonProperty("variant", common.variant);
    }
}

void SetPlayerProperties(const Common& common) {
    const UserData& player = Player();
    // All values are text, so that one loop can send them. A skill level without a described name
    // becomes an empty string.
    const std::pair<const char*, std::string> properties[] = {
        {"int_user_id", common.userId},
        {"language", LanguageManager::Instance().CurrentLanguage()},
        {"vendor_id", Device::UniqueId()},
        {"location", CurrentArea::Get().Name()},
        {"max_level", std::to_string(player.CurrentMatchThreeLevel)},
        {"total_stars", std::to_string(player.TotalStars)},
        {"player_name", player.PlayerName},
        {"asset_bundle_version", common.gameData},
        {"network_type", common.network},
        {"experiment", common.experiment},
        {"variant", common.variant},
        {"game_mode", League::Get().IsActive() ? "league_progression" : "main_progression"},
        {"player_sl", boost::describe::enum_to_string(Utility::GetSkillLevel(), "")},
    };
    // Stays out of the list, because it goes to the platform alone.
    CustomAnalyticsEvent::SetUserProperty("platform", "Android", toPlatform);
    for (const auto& [name, value] : properties) CustomAnalyticsEvent::SetUserProperty(name, value, toBoth);
}

// Sets properties by which the publisher chooses offers. The player's age is already set.
void DescribeAudience() {
    AudienceManager& audience = AudienceManager::Instance();
    audience.SetUserLanguage(std::string(LanguageManager::Instance().CurrentLanguageShortCode()));
    audience.SetGameVersion(Device::Facts().AppVersion);
    audience.SetUserIsPayer(Player().TotalIAPAmount > 0);
}

void ReportInventory() {
    // The balance goes out twice: in four JSON parts to the platform, and as one value in the
    // posted event.
    CustomAnalyticsEvent::LogEvent("ecn_inventory",
                                   {{"itm_balance1", CustomAnalyticsEvent::GetItemBalanceJSON1()},
                                    {"itm_balance2", CustomAnalyticsEvent::GetItemBalanceJSON2()},
                                    {"itm_balance3", CustomAnalyticsEvent::GetItemBalanceJSON3()},
                                    {"itm_balance4", CustomAnalyticsEvent::GetItemBalanceJSON4()}},
                                   toPlatform);
    EcnInventoryParameters inventory;
    inventory.ItmBalance = CustomAnalyticsEvent::GetItemBalance();
    AnalyticsPostEventHelper::PostEcnInventoryEvent(inventory);
}

void ReportSignIn() {
    AuthenticationManager& signIns = SignInProviders();
    // Facebook is checked first, so a player who is signed in with both is reported once, as a
    // Facebook user. Without either, nothing is reported.
    if (signIns.IsSignedInWithFacebook())
        ReportConnection(Authentication_Type::FACEBOOK, "connect");
    else if (signIns.IsSignedInWithGoogle())
        ReportConnection(Authentication_Type::GOOGLE, "connect");
}

}  // namespace

void SetUserProperties() {
    CustomAnalyticsEvent::SetUserProperty("int_profile_id", ProfileId(), toBoth);
    const Common common;
    // Must come before ReportInventory, so that the event posted there carries the common
    // parameters.
    SetCommonProperties(common);
    AnalyticsWrapper::UpdateSessionLanguageRegion(Preferences::GetText("UserLanguage", "Unknown"),
                                                  Utility::GetCountryCode());
    SetPlayerProperties(common);
    PublishAdvertisingId();
    DescribeAudience();
    ReportInventory();
    ReportSignIn();
}

void SetPlaytimeProperties() {
    // The session must exist by now, which is why the menu step calls this from the callback of
    // PlayerSession::Init.
    const PlayerSession& session = *PlayerSession::Instance();
    // The parameter is generic, so the two averages may be different enums. They are sent as the
    // bucket's name, not as a number.
    const auto set = [](const char* name, const auto& bucket) {
        CustomAnalyticsEvent::SetUserProperty(name, boost::describe::enum_to_string(bucket, ""), toBoth);
    };
    set("avg_daily_playtime", session.AvgPlaytime());
    set("avg_session_length", session.AvgSessionLen());
}

}  // namespace brisklane
