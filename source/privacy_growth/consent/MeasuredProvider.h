/*
 * Stands between the consent flow and the real provider. The two questions are measured, while the
 * other calls are forwarded, so that callers see the order and abilities of the wrapped provider.
 */
#pragma once

#include "privacy_growth/consent/ConsentProvider.h"

namespace brisklane {

// Wraps another provider, and reports its questions, the answers and the duration to analytics.
class MeasuredProvider : public IConsentProvider {
public:
    // Takes sole ownership. The provider mustn't be null, because no method checks it.
    explicit MeasuredProvider(std::unique_ptr<IConsentProvider> provider) : provider(std::move(provider)) {}

    Task<std::optional<bool>> LoadConsent(std::stop_token stop) override;
    Task<bool> ShowConsentPopup(bool userAction, std::stop_token stop) override;
    ConsentExecution ConsentExecutionOrder() const override { return provider->ConsentExecutionOrder(); }
    bool SupportsPreferenceUpdates() const override { return provider->SupportsPreferenceUpdates(); }
    bool AnalyticsShouldTrackLoadConsent() const override { return provider->AnalyticsShouldTrackLoadConsent(); }

private:
    const std::unique_ptr<IConsentProvider> provider;
};

}  // namespace brisklane
