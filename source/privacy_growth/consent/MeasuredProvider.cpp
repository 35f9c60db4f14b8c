/*
 * Times the wrapped provider's questions and reports each outcome before handing it to the caller
 * unchanged. Answers also update the consent in the analytics session, and a failure is recorded
 * there as a refusal before the exception goes on.
 */
#include "privacy_growth/consent/MeasuredProvider.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"

namespace brisklane {

namespace {

// Turns seconds into whole milliseconds: 1.25 seconds give 1250.
int MillisecondsSince(double start) { return static_cast<int>((Clock::RealTime() - start) * 1000); }

}  // namespace

Task<std::optional<bool>> MeasuredProvider::LoadConsent(std::stop_token stop) {
    const bool isTracked = AnalyticsShouldTrackLoadConsent();
    // `start` is captured here, before the wrapped call, so the duration covers the whole wait.
    const auto report = [isTracked, start = Clock::RealTime()](const std::string& response, const std::string& cmp) {
        if (!isTracked) return;
        AnalyticsWrapper::PostConsentSrvResponse(response, MillisecondsSince(start));
        if (!cmp.empty()) AnalyticsWrapper::UpdateSessionCmp(cmp);
    };
    if (isTracked) AnalyticsWrapper::PostConsentSrvRequest();
    try {
        const std::optional<bool> known = AWAIT(provider->LoadConsent(std::move(stop)));
        if (known) {
            AnalyticsWrapper::UpdateSessionGDPR(*known);
            report(ToText(*known), ToText(*known));
        } else {
            // An unanswered question leaves the session's consent as it was.
            report("no_consent", "");
        }
        co_return known;
    } catch (...) {
        AnalyticsWrapper::UpdateSessionGDPR(false);
        report(ToText(false), "error");
        throw;
    }
}

Task<bool> MeasuredProvider::ShowConsentPopup(bool userAction, std::stop_token stop) {
    const bool isTracked = AnalyticsShouldTrackLoadConsent();
    // The type tells an external service's question from the game's own, and must be the same in
    // the request and the response.
    const std::string type = isTracked ? "cmp_consent" : "data_consent";
    const auto report = [isTracked, type, start = Clock::RealTime()](bool given, const std::string& response) {
        AnalyticsWrapper::UpdateSessionGDPR(given);
        AnalyticsWrapper::PostDataResponse(type, response, MillisecondsSince(start));
        if (isTracked) AnalyticsWrapper::UpdateSessionCmp(response);
    };
    AnalyticsWrapper::PostDataRequest(type);
    try {
        const bool given = AWAIT(provider->ShowConsentPopup(userAction, std::move(stop)));
        report(given, ToText(given));
        co_return given;
    } catch (...) {
        report(false, "error");
        throw;
    }
}

}  // namespace brisklane
