#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <string>
#include <vector>

#include "foundation/logging/Log.h"
#include "foundation/network/BackendSettings.h"

namespace brisklane {

// The channel "analytics". First asked for on the main thread.
const Log& AnalyticsLogger();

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
    // Names of the events that are sent as soon as they are on the disk. Without any, the service chooses them.
    std::vector<std::string> EventsToTriggerFlush;

    // Takes over the numbers above 0, the names of events if there are some, and all switches. The folder stays.
    void MergeSettings(const AnalyticsPackageSettings& other);
};
BOOST_DESCRIBE_STRUCT(AnalyticsPackageSettings, (),
                      (WebRequestTimeoutSeconds, UseAutoFlushFeature, AutoFlushDelayInSeconds, UseCompressionForFlush,
                       ChunkSizeThresholdKB, StorageLimitKB, PersistantPath, SessionTimeoutSeconds,
                       EngagementTrackingIntervalInSeconds, UseEncryptionForStorage, EventsToTriggerFlush))

// Where this game sends its events, and how many players send them.
struct AnalyticsProjectSettings {
    static constexpr const char* settingsId = "quvo.analytics.project";

    std::string BaseURL = BackendSettings::Address();  // of the collector
    std::map<std::string, int> SampledEvents;          // by name, the percentage of players who send it
    bool DebugEnabled = false;
};
BOOST_DESCRIBE_STRUCT(AnalyticsProjectSettings, (), (BaseURL, SampledEvents, DebugEnabled))

// What goes to the app platform beside the pipeline.
struct AnalyticsWrapperSettings {
    static constexpr const char* settingsId = "quvo.analytics.wrapper";

    // By name, the percentage of players who send it there; AnalyticsProjectSettings counts more.
    std::map<std::string, int> SampledEvents{{"bootstrap_step", 25}, {"consent_srv_req", 10}, {"consent_srv_resp", 10}};
};
BOOST_DESCRIBE_STRUCT(AnalyticsWrapperSettings, (), (SampledEvents))

}  // namespace brisklane
