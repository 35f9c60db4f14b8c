#include "privacy_growth/consent/ConsentProvider.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/GameUiConsentProvider.h"
#include "privacy_growth/consent/GoogleUmpConsentProvider.h"
#include "privacy_growth/consent/LocationCheck.h"
#include "privacy_growth/consent/MeasuredProvider.h"

namespace brisklane {

namespace {

// Children are not asked.
class AutoRejectedConsent : public IConsentProvider {
public:
    Task<std::optional<bool>> LoadConsent() override { return FinishedTask(std::optional(false)); }
    Task<bool> ShowConsentPopup(bool) override { throw InvalidOperationException("Children are not asked"); }
    bool SupportsPreferenceUpdates() const override { return false; }
};

std::unique_ptr<IConsentProvider> Choose(const UserLocationData& location, const ConsentData& player) {
    if (player.IsCoppaUser()) return std::make_unique<AutoRejectedConsent>();
    if (location.IsGdprRegion) return std::make_unique<GoogleUmpConsentProvider>();
    return std::make_unique<GameUiConsentProvider>();
}

}  // namespace

std::shared_ptr<IConsentProvider> CreateConsentProvider(const UserLocationData& location, const ConsentData& player) {
    if (!player.HasAge()) throw NotAllowedException("Can not create provider because we do not have user's age.");
    return std::make_shared<MeasuredProvider>(Choose(location, player));
}

Task<> RequestConsent(std::shared_ptr<IConsentProvider> provider) {
    const Task<std::optional<bool>> loading = provider->LoadConsent();
    const std::optional<bool> known = co_await loading;
    ConsentManager& manager = ConsentManager::Instance();
    if (known) {
        // The service may still hold an older yes than what the player has withdrawn in the game.
        const bool isWithdrawn = *known && manager.GetData().gdprConsent == false;
        if (isWithdrawn) AnalyticsWrapper::UpdateSessionGDPR(false);  // the yes was reported
        manager.SetGdprConsent(*known && !isWithdrawn);
        co_return;
    }
    const Task<bool> asking = provider->ShowConsentPopup(false);
    const bool given = co_await asking;
    manager.SetGdprConsent(given);
}

Task<> ManageConsent(std::shared_ptr<IConsentProvider> provider) {
    const Task<bool> asking = provider->ShowConsentPopup(true);
    const bool given = co_await asking;
    ConsentManager::Instance().SetGdprConsent(given);
}

}  // namespace brisklane
