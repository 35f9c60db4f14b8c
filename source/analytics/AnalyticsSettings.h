#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <string>
#include <vector>

#include "foundation/logging/Log.h"
#include "foundation/network/BackendSettings.h"

namespace brisklane {

// The log channel "analytics". Make the first call on the main thread.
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
    // The names of events that are sent as soon as they are on the disk. If empty, the analytics service uses its own
    // list.
    std::vector<std::string> EventsToTriggerFlush;

    // Takes over all switches, all numbers above 0, and the list of events if it isn't empty. Keeps PersistantPath.
    void MergeSettings(const AnalyticsPackageSettings& other);
};
BOOST_DESCRIBE_STRUCT(AnalyticsPackageSettings, (),
                      (WebRequestTimeoutSeconds, UseAutoFlushFeature, AutoFlushDelayInSeconds, UseCompressionForFlush,
                       ChunkSizeThresholdKB, StorageLimitKB, PersistantPath, SessionTimeoutSeconds,
                       EngagementTrackingIntervalInSeconds, UseEncryptionForStorage, EventsToTriggerFlush))

struct AnalyticsProjectSettings {
    static constexpr const char* settingsId = "quvo.analytics.project";

    std::string BaseURL = BackendSettings::Address();  // the address of the collector
    std::map<std::string, int> SampledEvents;          // event name -> percentage of players who send it
    bool DebugEnabled = false;
};
BOOST_DESCRIBE_STRUCT(AnalyticsProjectSettings, (), (BaseURL, SampledEvents, DebugEnabled))

struct AnalyticsWrapperSettings {
    static constexpr const char* settingsId = "quvo.analytics.wrapper";

    // Event name -> percentage of players who send it to the app platform. The list in AnalyticsProjectSettings takes
    // precedence.
    std::map<std::string, int> SampledEvents{{"bootstrap_step", 25}, {"consent_srv_req", 10}, {"consent_srv_resp", 10}};
};
BOOST_DESCRIBE_STRUCT(AnalyticsWrapperSettings, (), (SampledEvents))

}  // namespace brisklane
