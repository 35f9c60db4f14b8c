#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <string>

#include "foundation/logging/Log.h"

namespace brisklane {

// The channel "analytics". First asked for on the main thread.
const Log& AnalyticsLogger();

// How the pipeline works.
struct AnalyticsPackageSettings {
    static constexpr const char* settingsId = "quvo.analytics.package";

    float WebRequestTimeoutSeconds = 60;
    bool UseAutoFlushFeature = true;
    int AutoFlushDelayInSeconds = 60;
    bool UseCompressionForFlush = false;
    int ChunkSizeThresholdKB = 128;
    int StorageLimitKB = 10240;
    std::string PersistantPath = "quvo_analytics";
    int SessionTimeoutSeconds = 1800;
    int EngagementTrackingIntervalInSeconds = 300;
    bool UseEncryptionForStorage = false;

    // Numbers above 0 and all switches; the folder stays.
    void MergeSettings(const AnalyticsPackageSettings& other);
};
BOOST_DESCRIBE_STRUCT(AnalyticsPackageSettings, (),
                      (WebRequestTimeoutSeconds, UseAutoFlushFeature, AutoFlushDelayInSeconds, UseCompressionForFlush,
                       ChunkSizeThresholdKB, StorageLimitKB, PersistantPath, SessionTimeoutSeconds,
                       EngagementTrackingIntervalInSeconds, UseEncryptionForStorage))

// What this game makes of it.
struct AnalyticsProjectSettings {
    static constexpr const char* settingsId = "quvo.analytics.project";

    std::string BaseURL = "https://analytics.brisklane.example";  // of the collector
    std::map<std::string, int> SampledEvents;                     // by name, the percentage of players who send it
    bool DebugEnabled = false;
};
BOOST_DESCRIBE_STRUCT(AnalyticsProjectSettings, (), (BaseURL, SampledEvents, DebugEnabled))

}  // namespace brisklane
