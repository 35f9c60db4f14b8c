/*
 * Asks for tracking permission through the device's prompt and reports the prompt and its answer
 * to analytics. The request itself records the final status in the session, while `PromptReports`
 * listens to the prompt's events to measure how long the player took.
 */
#include "privacy_growth/consent/TrackingAuthorization.h"

#include <boost/describe/enum_to_string.hpp>

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Clock.h"
#include "engine/core/Singleton.h"
#include "privacy_growth/consent/ConsentManager.h"

namespace brisklane {

namespace {

// A singleton, so its handlers are added once and repeated requests don't report twice.
class PromptReports : public Singleton<PromptReports> {
public:
    PromptReports() {
        TrackingPrompt::Instance().OnUserInputShow.Add([this] { Shown(); });
        TrackingPrompt::Instance().OnUserInputReceived.Add([this](TrackingPrompt::Status status) { Received(status); });
    }

private:
    void Shown() {
        shownAt = Clock::RealTime();
        AnalyticsWrapper::PostDataRequest("att");
    }
    void Received(TrackingPrompt::Status status) const {
        // A prompt shown at 12.0 and answered at 14.5 seconds gives 2500.
        AnalyticsWrapper::PostDataResponse("att", boost::describe::enum_to_string(status, ""),
                                           static_cast<int>((Clock::RealTime() - shownAt) * 1000));
    }

    double shownAt = 0;
};

}  // namespace

Task<ATTrackingManagerAuthorizationStatus> RequestATTrackingAuthorization(std::stop_token stop) {
    ConsentManager::Instance().ThrowIfNotAllowed();
    // Creates the listener before the request, or the first prompt could be missed.
    PromptReports::Instance();
    AWAIT(Yield());
    const TrackingPrompt::Status status = AWAIT(TrackingPrompt::Instance().RequestAuthorization(std::move(stop)));
    AnalyticsWrapper::UpdateSessionAtt(static_cast<int>(status));
    co_return status;
}

}  // namespace brisklane
