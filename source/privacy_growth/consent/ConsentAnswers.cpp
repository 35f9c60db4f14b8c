/*
 * Connects the game's questions about age and consent with ConsentManager, which holds the
 * answers, and with the provider that asks the player. When the provider has asked again, the
 * answer is stored first and then spread to the profile, to CurrentPlayer and to the request for
 * the advertising id.
 */
#include "privacy_growth/consent/ConsentAnswers.h"

#include "engine/core/Log.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/consent/AdvertisingId.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentProvider.h"
#include "privacy_growth/consent/WithdrawConsentPopup.h"

namespace brisklane {

ConsentAnswers::ConsentAnswers() {
    Consent::Register();
    PlayerAge::Register();
}

void ConsentAnswers::SetAge(int years) { ConsentManager::Instance().SetAge(years); }

bool ConsentAnswers::SetGdprConsent(bool given) {
    ConsentManager& manager = ConsentManager::Instance();
    // A child's agreement is stored as a refusal, because the manager would throw for it: at age
    // 12, true is saved and returned as false.
    manager.SetGdprConsent(given && !manager.GetData().IsCoppaUser());
    return manager.GetData().gdprConsent == true;
}

bool ConsentAnswers::IsCoppaUser() { return ConsentManager::Instance().GetData().IsCoppaUser(); }
void ConsentAnswers::Reset() {
    // Comes first, so that a pending answer can't be written into the record after the reset.
    DropQuestions();
    ConsentManager::Instance().ResetConsentData();
}
void ConsentAnswers::DropQuestions() {
    asking.request_stop();
    // A stopped source stays stopped, so the next question needs a new one.
    asking = {};
    provider.reset();
}
Task<int> ConsentAnswers::CalculatedAge() {
    return FinishedTask(ConsentManager::Instance().GetData().GetCalculatedAge());
}

bool ConsentAnswers::Change(std::function<void()> answered) {
    if (Player().GDPRConsent()) {
        WithdrawConsentPopup::Open(std::move(answered), {.forceOpen = true});
        return false;
    }
    if (!provider || !provider->SupportsPreferenceUpdates()) return false;
    AskAgain(std::move(answered));
    return true;
}

Task<> ConsentAnswers::AskAgain(std::function<void()> answered) {
    const Task<> changing = ManageConsent(provider, asking.get_token());
    try {
        co_await changing;
    } catch (const std::exception& error) {
        LogWarning("OnConsent {}", error.what());
        // After a failure or a cancellation, nothing is spread and the callback isn't called.
        co_return;
    }
    SpreadGdprConsent(ConsentManager::Instance().GetData().gdprConsent == true);
    if (answered) answered();
}

void ConsentAnswers::SpreadGdprConsent(bool given) {
    Player().SetGDPRConsent(given);
    CurrentPlayer::Instance().ConsentChanged();
    PublishAdvertisingId();
}

}  // namespace brisklane
