/*
 * Chooses who asks the player for consent, and carries the question through to the stored answer.
 * CreateConsentProvider picks by age and region; RequestConsent combines the provider's question
 * with the tracking prompt in the order the provider wants, and ManageConsent asks again later.
 * Both store only at the end, so a cancelled or failed run leaves the earlier answer in place.
 */
#include "privacy_growth/consent/ConsentProvider.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/GameUiConsentProvider.h"
#include "privacy_growth/consent/GoogleUmpConsentProvider.h"
#include "privacy_growth/consent/LocationCheck.h"
#include "privacy_growth/consent/MeasuredProvider.h"
#include "privacy_growth/consent/TrackingAuthorization.h"

namespace brisklane {

namespace {

// Refuses consent for children without asking them.
class AutoRejectedConsent : public IConsentProvider {
public:
    Task<std::optional<bool>> LoadConsent(std::stop_token) override { return FinishedTask(std::optional(false)); }
    Task<bool> ShowConsentPopup(bool, std::stop_token) override {
        throw InvalidOperationException("Children are not asked");
    }
    ConsentExecution ConsentExecutionOrder() const override { return ConsentExecution::WithoutAtt; }
    bool SupportsPreferenceUpdates() const override { return false; }
};

std::unique_ptr<IConsentProvider> Choose(const UserLocationData& location, const ConsentData& player) {
    // Age comes before region: a child in the GDPR region isn't asked either.
    if (player.IsCoppaUser()) return std::make_unique<AutoRejectedConsent>();
    if (location.IsGdprRegion) return std::make_unique<GoogleUmpConsentProvider>();
    return std::make_unique<GameUiConsentProvider>();
}

Task<bool> FetchConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop) {
    if (const std::optional<bool> known = AWAIT(provider->LoadConsent(stop))) {
        // The service may still have an old consent that the player has withdrawn in the game.
        const bool isWithdrawn = *known && ConsentManager::Instance().GetData().gdprConsent == false;
        if (isWithdrawn) AnalyticsWrapper::UpdateSessionGDPR(false);  // correct the old consent, which was reported
        // A loaded true with a saved false gives false. With no saved answer, it stays true.
        co_return *known && !isWithdrawn;
    }
    co_return AWAIT(provider->ShowConsentPopup(false, stop));
}

// Throws if the question was cancelled, because the answer may be another player's.
void Store(bool given, const std::stop_token& stop) {
    if (stop.stop_requested()) throw TaskCanceledException();
    // Throws if the player agreed but is too young. A refusal is accepted at any age.
    ConsentManager::Instance().SetGdprConsent(given);
}

}  // namespace

std::shared_ptr<IConsentProvider> CreateConsentProvider(const UserLocationData& location, const ConsentData& player) {
    // Without this check, an unset age would count as a child's, and consent would be refused
    // without a question.
    if (!player.HasSetAge()) throw NotAllowedException("Can not create provider because we do not have user's age.");
    return std::make_shared<MeasuredProvider>(Choose(location, player));
}

Task<> RequestConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop) {
    const ConsentExecution order = provider->ConsentExecutionOrder();
    bool given = false;
    // AfterAtt puts the tracking prompt first, WithoutAtt leaves it out, and any other order asks
    // for consent first.
    if (order != ConsentExecution::AfterAtt) given = AWAIT(FetchConsent(provider, stop));
    if (order != ConsentExecution::WithoutAtt && TrackingPrompt::Instance().Exists())
        AWAIT(RequestATTrackingAuthorization(stop));
    if (order == ConsentExecution::AfterAtt) given = AWAIT(FetchConsent(provider, stop));
    Store(given, stop);
}

Task<> ManageConsent(std::shared_ptr<IConsentProvider> provider, std::stop_token stop) {
    // The provider for children throws when asked, so check SupportsPreferenceUpdates before
    // calling this.
    const bool given = AWAIT(provider->ShowConsentPopup(true, stop));
    Store(given, stop);
}

}  // namespace brisklane
