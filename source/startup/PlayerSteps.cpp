#include "startup/PlayerSteps.h"

#include "backend/accounts/AccountSearch.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "foundation/Settings.h"
#include "foundation/logging/LogChannels.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/dialogs/AgeGatePopup.h"
#include "privacy_growth/attribution/UserAttributionManager.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentProvider.h"
#include "privacy_growth/consent/ConsentServices.h"
#include "privacy_growth/consent/LocationCheck.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"
#include "privacy_growth/support/HelpshiftWrapper.h"
#include "sdk/AdMediation.h"
#include "social/accounts/AuthenticationManager.h"
#include "store/ads/AdsManager.h"

namespace brisklane {
namespace {

// Describes the player's age and whether the profile has the key, for the log.
std::string DescribeAgeAndKey(const char* key) {
    return Format(" {0} {1}", Player().UserAge.Get(), CustomDataManager::Instance()->HasKey(key));
}

// Opens a popup, and finishes when the popup calls back. If the popup is destroyed with its scene, the waiting
// coroutines are destroyed, too.
template <class Popup>
Task<> OpenAndWait() {
    const TaskSource<> answered;
    Popup::Open([answered] { answered.SetResult(); });
    return answered.GetTask();
}

// Returns an empty region if it can't be found out. The game then asks for consent itself.
Task<UserLocationData> Locate(std::stop_token stop) {
    try {
        const auto requester = Session().httpRequester;
        co_return AWAIT(RequestUserLocationData(requester, stop));
    } catch (const std::exception& error) {
        StartUpStep::ThrowIfCancelled(stop);
        LogWarning("GDPRBootstrapper RequestUserLocationData {}", error.what());
    }
    co_return UserLocationData();
}

// Finds the region while the account and the profile load, if the player's age is already known. Children are never
// located.
struct EarlyLocation : Singleton<EarlyLocation> {
    std::optional<Task<UserLocationData>> locating;
};

}  // namespace

Task<> AuthBootstrapper::Run(std::stop_token stop) {
    SignInProviders();  // must exist, because it signs out deleted players
    QuvoAuthenticationManager& accounts = AccountLinks();
    accounts.AuthServiceInitialise();
    auto& locating = EarlyLocation::Instance().locating;
    locating.reset();
    if (Player().UserAge >= ConsentData::coppaAge && AdMediation::Instance().Exists()) locating = Locate(stop);
    return accounts.LoadUserIdentity(std::move(stop));
}

Task<> ProfileBootstrapper::Run(std::stop_token) {
    AWAIT(CloudProfileDataManager::Instance()->DownloadProfileData());
    AWAIT(AccountSearch::ReturnToEarlierAccount());
}

std::string AgeGateBootstrapper::LogSuffix() const { return Format(" {0}", Player().UserAge.Get()); }

Task<> AgeGateBootstrapper::Run(std::stop_token) {
    ConsentServices::Instance().CancelRequests();  // from the last start
    ConsentManager& consent = ConsentManager::Instance();
    consent.AddResolver(ConsentMigrator);
    consent.Load();
    if (!consent.GetData().HasSetAge()) return OpenAndWait<AgeGatePopup>();
    // The profile may have come from another device in the meantime. Ignore it if it has no age. Also take the date of
    // the age, because children grow up. Earlier versions saved it only on the device, and changed it at each start.
    const ConsentData profile = ConsentMigrator().value_or(ConsentData()), device = consent.GetData();
    const bool isDated = profile.HasRegistrationDate() || profile.age != device.age;
    if (profile.HasSetAge()) consent.SetAge(*profile.age, (isDated ? profile : device).registrationDate);
    return FinishedTask();
}

std::string TermsConditionsBootstrapper::LogSuffix() const {
    return DescribeAgeAndKey(TermsConditionsPopup::acceptedKey);
}

Task<> TermsConditionsBootstrapper::Run(std::stop_token stop) {
    if (ConsentManager::Instance().GetData().IsCoppaUser() ||
        CustomDataManager::Instance()->HasKey(TermsConditionsPopup::acceptedKey))
        co_return;
    AWAIT(Delay(0.5, stop));
    AWAIT(OpenAndWait<TermsConditionsPopup>());
}

std::string GDPRBootstrapper::LogSuffix() const { return DescribeAgeAndKey("GDPRConsent"); }

Task<> GDPRBootstrapper::Run(std::stop_token stop) {
    const ConsentData& record = ConsentManager::Instance().GetData();
    if (record.IsCoppaUser() || !AdMediation::Instance().Exists()) co_return;
    const auto early = std::exchange(EarlyLocation::Instance().locating, {});
    const UserLocationData location = AWAIT(early ? *early : Locate(stop));
    try {
        const auto provider = ConsentServices::Instance().provider = CreateConsentProvider(location, record);
        AWAIT(RequestConsent(provider, stop));
        Player().SetGDPRConsent(record.gdprConsent == true);
    } catch (const std::exception& error) {  // ask again at the next start
        LogWarning("GDPRBootstrapper RequestConsent {}", error.what());
    }
}

Task<> AdsBootstrapper::Run(std::stop_token) { return AdsManager::Instance()->StartAds(); }

Task<> AttributionBootstrapper::Run(std::stop_token) {
    constexpr const char* registeredKey = "did_register_user_attribution";
    const AttributionUser user{CurrentPlayer::Id(), CurrentPlayer::MayBeTracked()};
    UserAttributionManager& attribution = UserAttributionManager::Instance();
    // If the game has restarted in the same process, the player may be a different one.
    if (attribution.IsInitialized() && !attribution.ChangeUser(user)) return FinishedTask();
    try {
        const Log logger(LogChannels::Console("sample", LogLevel(7)));
        if (!attribution.IsInitialized()) attribution.Start(logger, user);
        if (user.GDPRConsentGiven && !Preferences::Has(registeredKey)) {
            Preferences::SetInt(registeredKey, 1);
            Preferences::Save();
            attribution.TrackCompleteRegistration();
        }
        attribution.TrackLogin();
    } catch (const std::exception& error) {
        LogInfo("{}", error.what());
    }
    return FinishedTask();
}

Task<> CrossPromoBootstrapper::Run(std::stop_token) {
    const Log logger(LogChannels::Console("cross_promo", LogLevel::All));
    CrossPromoManager::Instance().Init(logger, Session().httpRequester);
    return FinishedTask();
}

Task<> HelpShiftSDKBootstrap::Run(std::stop_token) {
    HelpshiftWrapper& support = HelpshiftWrapper::Instance();
    support.Init(Log(LogChannels::Console("HelpShiftSDK", LogLevel::All)), *Settings::Fetch<HelpShiftSettings>());
    const QuvoBackendService& backend = Session();
    if (backend.Authenticated()) {
        if (support.IsLoggedIn) support.Logout();
        support.Login(backend.userID);
    }
    support.SetLanguage(std::string(LanguageManager::Instance().CurrentLanguageShortCode()));
    return FinishedTask();
}

}  // namespace brisklane
