/*
 * Forwards events and facts about the player to the app platform, and user properties also to the
 * event pipeline if the reporting type includes it. Calls to the platform pass through
 * CallPlatform, which waits for the initialization and only logs the status if the platform isn't
 * available.
 */
#include "analytics/CustomAnalyticsEvent.h"

#include <boost/describe/enum_to_string.hpp>

#include "analytics/AnalyticsManager.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "engine/core/Log.h"

namespace brisklane {
namespace {

// The call may run after the caller has returned, so the functions passed here must own their
// data. That's why the lambdas below capture copies.
void CallPlatform(std::function<void(AppPlatform&)> call) {
    FirebaseApplication::ExecuteAfterInit([call = std::move(call)](DependencyStatus status) {
        if (status == DependencyStatus::Available)
            call(AppPlatform::Instance());
        else
            LogInfo("CustomAnalyticsEvent {}", boost::describe::enum_to_string(status, "?"));
    });
}

bool ReachesPlatform(eAnalyticsEventReportingType type) {
    return type == eAnalyticsEventReportingType::Firebase || type == eAnalyticsEventReportingType::Both;
}

}  // namespace

void CustomAnalyticsEvent::SetUserId(const std::string& playerId) {
    CallPlatform([playerId](AppPlatform& platform) { platform.SetUserId(playerId); });
}

void CustomAnalyticsEvent::SetUserProperty(const std::string& name, const std::string& property,
                                           eAnalyticsEventReportingType reportingType) {
    // The two conditions are independent, because Both must pass each of them. Firebase passes
    // only the first, Quvo only the second.
    if (ReachesPlatform(reportingType))
        CallPlatform([name, property](AppPlatform& platform) { platform.SetUserProperty(name, property); });
    if (reportingType != eAnalyticsEventReportingType::Firebase) AnalyticsManager::SetCommonProperty(name, property);
}

void CustomAnalyticsEvent::SetCrashKey(const std::string& key, const std::string& value) {
    CallPlatform([key, value](AppPlatform& platform) { platform.SetCrashKey(key, value); });
}

void CustomAnalyticsEvent::SetCurrentScreen(const std::string& screenName, const std::string& screenClass) {
    LogEvent("screen_view", {{"screen_name", screenName}, {"screen_class", screenClass}},
             eAnalyticsEventReportingType::Firebase);
}

void CustomAnalyticsEvent::LogEvent(const std::string& eventName, const Value::Map& parameters,
                                    eAnalyticsEventReportingType reportingType) {
    if (!ReachesPlatform(reportingType)) return;
    Value::Map sent;
    for (const auto& [key, value] : parameters) {
        // Floats are widened, so the numbers that reach the platform are either std::int64_t or
        // double. Values that match no branch are skipped without a message.
        if (const auto* number = value.As<float>())
            sent.Set(key, static_cast<double>(*number));
        else if (value.As<std::int64_t>() || value.As<double>() || value.As<std::string>())
            sent.Set(key, value);
    }
    CallPlatform([eventName, sent = std::move(sent)](AppPlatform& platform) { platform.LogEvent(eventName, sent); });
}

}  // namespace brisklane
