/*
 * Creates the analytics log channel on first use, and lays one set of package settings over
 * another.
 */
#include "analytics/AnalyticsSettings.h"

#include "engine/core/Records.h"
#include "foundation/logging/LogChannels.h"

namespace brisklane {

const Log& AnalyticsLogger() {
    // Never deleted, so code that runs during process exit can still log.
    static const Log& log = *new Log(LogChannels::Console("analytics", LogLevel(7)));
    return log;
}

void AnalyticsPackageSettings::MergeSettings(const AnalyticsPackageSettings& other) {
    // A number of 0 or less counts as not set: merging a StorageLimitKB of 0 keeps the current
    // 10240.
    const auto takePositive = [this, &other](auto member) {
        if (other.*member > 0) this->*member = other.*member;
    };
    takePositive(&AnalyticsPackageSettings::WebRequestTimeoutSeconds);
    takePositive(&AnalyticsPackageSettings::AutoFlushDelayInSeconds);
    takePositive(&AnalyticsPackageSettings::ChunkSizeThresholdKB);
    takePositive(&AnalyticsPackageSettings::StorageLimitKB);
    takePositive(&AnalyticsPackageSettings::SessionTimeoutSeconds);
    takePositive(&AnalyticsPackageSettings::EngagementTrackingIntervalInSeconds);
    if (!other.EventsToTriggerFlush.empty()) EventsToTriggerFlush = other.EventsToTriggerFlush;
    // A switch has no such unset state, so even default values win. Merging a default-constructed
    // object turns compression and encryption off and auto flush on.
    UseAutoFlushFeature = other.UseAutoFlushFeature;
    UseCompressionForFlush = other.UseCompressionForFlush;
    UseEncryptionForStorage = other.UseEncryptionForStorage;
}

}  // namespace brisklane

RECORD_JSON(brisklane::AnalyticsPackageSettings)
RECORD_JSON(brisklane::AnalyticsProjectSettings)
RECORD_JSON(brisklane::AnalyticsWrapperSettings)
