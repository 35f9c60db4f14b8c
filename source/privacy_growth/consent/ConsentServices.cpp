/*
 * Passes age and consent calls from other layers on to the consent manager, and lets a player
 * change an earlier answer. `Change` opens the withdrawal popup for a player who has consented;
 * others are asked again through `provider`, if it supports that. Repeated questions share one
 * stop source, so `CancelRequests` ends them together.
 */
#include "privacy_growth/consent/ConsentServices.h"

#include "engine/core/Log.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/consent/AdvertisingId.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentProvider.h"
#include "privacy_growth/consent/WithdrawConsentPopup.h"

namespace brisklane {

ConsentServices::ConsentServices() {
    Consent::Register();
    PlayerAge::Register();
}

void ConsentServices::SetAge(int years) { ConsentManager::Instance().SetAge(years); }

bool ConsentServices::SetGdprConsent(bool given) {
    ConsentManager& manager = ConsentManager::Instance();
    // A child's yes is stored as no, so the result can be false although `given` is true.
    manager.SetGdprConsent(given && !manager.GetData().IsCoppaUser());
    return manager.GetData().gdprConsent == true;
}

bool ConsentServices::IsCoppaUser() { return ConsentManager::Instance().GetData().IsCoppaUser(); }
void ConsentServices::Reset() {
    CancelRequests();
    ConsentManager::Instance().ResetConsentData();
}
void ConsentServices::CancelRequests() {
    requests.request_stop();
    // A stopped source stays stopped, so later questions need a new one.
    requests = {};
    provider.reset();
}
Task<int> ConsentServices::CalculatedAge() {
    return FinishedTask(ConsentManager::Instance().GetData().GetCalculatedAge());
}

bool ConsentServices::Change(std::function<void()> answered) {
    if (Player().GDPRConsent()) {
        WithdrawConsentPopup::Open(std::move(answered), {.forceOpen = true});
        // False means that `provider` wasn't asked, even though a popup has opened.
        return false;
    }
    if (!provider || !provider->SupportsPreferenceUpdates()) return false;
    AskAgain(std::move(answered));
    return true;
}

Task<> ConsentServices::AskAgain(std::function<void()> answered) {
    // Kept locally, because `CancelRequests` replaces `requests` during the wait.
    const std::stop_token stop = requests.get_token();
    const Task<> changing = ManageConsent(provider, stop);
    try {
        co_await changing;
        ApplyGdprConsent(ConsentManager::Instance().GetData().gdprConsent == true);
    } catch (const std::exception& error) {
        LogWarning("OnConsent {}", error.what());
    }
    // Runs after a failure too, but not after a cancelled question.
    if (answered && !stop.stop_requested()) answered();
}

void ConsentServices::ApplyGdprConsent(bool given) {
    Player().SetGDPRConsent(given);
    CurrentPlayer::Instance().ConsentChanged();
    PublishAdvertisingId();
}

}  // namespace brisklane
