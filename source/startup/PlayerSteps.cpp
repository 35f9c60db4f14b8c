#include "startup/PlayerSteps.h"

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
#include "privacy_growth/consent/ConsentAnswers.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentProvider.h"
#include "privacy_growth/consent/LocationCheck.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"
#include "privacy_growth/support/HelpshiftWrapper.h"
#include "social/accounts/AuthenticationManager.h"
#include "store/ads/AdsManager.h"

namespace brisklane {
namespace {

// The player's age and whether the profile has the key.
std::string AgeAnd(const char* key) {
    return Format(" {0} {1}", Player().UserAge.Get(), CustomDataManager::Instance()->HasKey(key));
}

// Done when the popup calls back. A popup that goes with its scene lets go of whoever waits.
template <class Popup>
Task<> Answer() {
    const TaskSource<> answered;
    Popup::Open([answered] { answered.SetResult(); });
    return answered.GetTask();
}

// A player whose region can't be found out is asked by the game itself.
Task<UserLocationData> Locate(std::stop_token stop) {
    try {
        const auto requester = QuvoBackendService::Instance().httpRequester;
        co_return AWAIT(RequestUserLocationData(requester, stop));
    } catch (const std::exception& error) {
        StartUpStep::ThrowUnlessWanted(stop);
        LogWarning("GDPRBootstrapper RequestUserLocationData {}", error.what());
    }
    co_return UserLocationData();
}

// A player who has told an age before is looked for while the account and the profile arrive. Children never are.
struct EarlyLocation : Singleton<EarlyLocation> {
    std::optional<Task<UserLocationData>> locating;
};

}  // namespace

Task<> AuthBootstrapper::Run(std::stop_token stop) {
    AuthenticationManager::Instance();  // ends the sign-ins of a player who turns out to be deleted
    QuvoAuthenticationManager& accounts = QuvoAuthenticationManager::Instance();
    accounts.AuthServiceInitialise();
    auto& locating = EarlyLocation::Instance().locating;
    locating.reset();
    if (Player().UserAge >= ConsentData::coppaAge) locating = Locate(stop);
    return accounts.LoadUserIdentity(std::move(stop));
}

Task<> ProfileBootstrapper::Run(std::stop_token) { return CloudProfileDataManager::Instance()->DownloadProfileData(); }

std::string AgeGateBootstrapper::Facts() const { return Format(" {0}", Player().UserAge.Get()); }

Task<> AgeGateBootstrapper::Run(std::stop_token) {
    ConsentAnswers::Instance().DropQuestions();  // of the last start
    ConsentManager& consent = ConsentManager::Instance();
    consent.AddResolver(ConsentMigrator);
    consent.Load();
    if (!consent.GetData().HasSetAge()) return Answer<AgeGatePopup>();
    // The profile may have come from another device since. One without an age changes nothing.
    if (ConsentData::AgeIsValid(Player().UserAge)) consent.SetAge(Player().UserAge);
    return FinishedTask();
}

std::string TermsConditionsBootstrapper::Facts() const { return AgeAnd(TermsConditionsPopup::acceptedKey); }

Task<> TermsConditionsBootstrapper::Run(std::stop_token stop) {
    if (ConsentManager::Instance().GetData().IsCoppaUser() ||
        CustomDataManager::Instance()->HasKey(TermsConditionsPopup::acceptedKey))
        co_return;
    AWAIT(Delay(0.5, stop));
    AWAIT(Answer<TermsConditionsPopup>());
}

std::string GDPRBootstrapper::Facts() const { return AgeAnd("GDPRConsent"); }

Task<> GDPRBootstrapper::Run(std::stop_token stop) {
    const ConsentData& record = ConsentManager::Instance().GetData();
    if (record.IsCoppaUser()) co_return;
    const auto early = std::exchange(EarlyLocation::Instance().locating, {});
    const UserLocationData location = AWAIT(early ? *early : Locate(stop));
    try {
        const auto provider = ConsentAnswers::Instance().provider = CreateConsentProvider(location, record);
        AWAIT(RequestConsent(provider, stop));
        Player().SetGDPRConsent(record.gdprConsent == true);
    } catch (const std::exception& error) {  // the next start asks again
        LogWarning("GDPRBootstrapper RequestConsent {}", error.what());
    }
}

Task<> AdsBootstrapper::Run(std::stop_token) { return AdsManager::Instance()->StartAds(); }

Task<> AttributionBootstrapper::Run(std::stop_token) {
    constexpr const char* registeredKey = "did_register_user_attribution";
    const AttributionUser user{CurrentPlayer::Id(), CurrentPlayer::MayBeTracked()};
    UserAttributionManager& attribution = UserAttributionManager::Instance();
    // A second start in the same process may be another player's.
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
    CrossPromoManager::Instance().Init(logger, QuvoBackendService::Instance().httpRequester);
    return FinishedTask();
}

Task<> HelpShiftSDKBootstrap::Run(std::stop_token) {
    HelpshiftWrapper& support = HelpshiftWrapper::Instance();
    support.Init(Log(LogChannels::Console("HelpShiftSDK", LogLevel::All)), *Settings::Fetch<HelpShiftSettings>());
    const QuvoBackendService& backend = QuvoBackendService::Instance();
    if (backend.Authenticated()) {
        if (support.IsLoggedIn) support.Logout();
        support.Login(backend.userID);
    }
    support.SetLanguage(std::string(LanguageManager::Instance().CurrentLanguageShortCode()));
    return FinishedTask();
}

}  // namespace brisklane
