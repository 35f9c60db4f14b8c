#include "privacy_growth/consent/ConsentAnswers.h"

#include "engine/core/Log.h"
#include "game/neighbours/Adverts.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/attribution/UserAttributionManager.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentProvider.h"
#include "privacy_growth/consent/WithdrawConsentPopup.h"

namespace brisklane {

using namespace engine;

ConsentAnswers::ConsentAnswers() {
    Consent::Register();
    PlayerAge::Register();
}

void ConsentAnswers::SetAge(int years) { ConsentManager::Instance().SetAge(years); }

bool ConsentAnswers::SetGdprConsent(bool given) {
    ConsentManager& manager = ConsentManager::Instance();
    manager.SetGdprConsent(given && !manager.GetData().IsCoppaUser());
    return manager.GetData().gdprConsent == true;
}

bool ConsentAnswers::IsCoppaUser() { return ConsentManager::Instance().GetData().IsCoppaUser(); }
void ConsentAnswers::Reset() { ConsentManager::Instance().ResetConsentData(); }
Task<int> ConsentAnswers::CalculatedAge() {
    return FinishedTask(ConsentManager::Instance().GetData().GetCalculatedAge());
}

void ConsentAnswers::Change(std::function<void()> answered) {
    if (LocalDataManager::Instance().UserData.GDPRConsent())
        WithdrawConsentPopup::Open(std::move(answered), {.forceOpen = true});
    else if (provider && provider->SupportsPreferenceUpdates())
        AskAgain(std::move(answered));
}

Task<> ConsentAnswers::AskAgain(std::function<void()> answered) {
    const Task<> asking = ManageConsent(provider);
    try {
        co_await asking;
    } catch (const std::exception& error) {
        LogWarning("OnConsent {}", error.what());
        co_return;
    }
    SpreadGdprConsent(ConsentManager::Instance().GetData().gdprConsent == true);
    if (answered) answered();
}

void ConsentAnswers::SpreadGdprConsent(bool given) {
    LocalDataManager::Instance().UserData.SetGDPRConsent(given);
    UserAttributionManager::Instance().SetGDPRConsent(given);
    RewardedAdverts::Get().SetUserConsent(given);
}

}  // namespace brisklane
