/*
 * Sends the shared events to the analytics pipeline at once and to the app platform after its
 * initialisation. Public methods fill a parameter struct or take a finished record, then go
 * through Post, which settles the sample value, hands the event to the pipeline and queues a
 * separate map for the platform. That map can be sampled out, reordered and trimmed without
 * affecting the pipeline. Platform callbacks may run after the caller has returned, so they
 * capture copies. One State object, which has no lock, remembers what was sent and holds session
 * changes until PostBootstrapEnd.
 */
#include "analytics/mirror/AnalyticsWrapper.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsSettings.h"
#include "analytics/Utf16.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "analytics/pipeline/DeviceInfo.h"
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "foundation/Settings.h"
#include "foundation/logging/LogChannels.h"

namespace brisklane {
namespace {

constexpr const char* sampleKey = "AnalyticsWrapperPackage_UserSampleVal";
// Each channel has its own flag, because the two finish at different moments; the stored value 1
// means sent. ForgetPlayer doesn't touch these entries.
constexpr const char* deviceInfoSentKey = "AnalyticsWrapperPackage_DeviceInfoSent";
constexpr const char* platformDeviceInfoSentKey = "AnalyticsWrapperPackage_FirebaseDeviceInfoSent";
constexpr std::size_t maxPlatformTextLength = 100;

struct SessionData {
    int age = 0;
    std::string consent = "NotAsked";
    std::string gameLanguage;
    std::string regionCode;
    std::string cmp;
    bool operator==(const SessionData&) const = default;
};

// Everything that ForgetPlayer resets at once. postedSession is the copy last posted, and it
// starts equal to session, so a session that still has its default values posts nothing, even when
// the start-up ends.
struct State {
    SessionData session;
    SessionData postedSession;
    bool bootstrapHasEnded = false;
    bool isSampleValuePublished = false;
    bool isDeviceKnownToPlatform = false;
};
State state;
const OnProcessReset forget([] { state = {}; });

const Log& Logger() {
    static const Log& log = *new Log(LogChannels::Console("AnalyticsWrapper", LogLevel(3)));
    return log;
}

// Sends the pipeline's sample value to the app platform. Uses the value at the time of the first event.
void PublishSampleValue() {
    // Sets the flag before doing the work, so later calls return here until the state is reset.
    // Call this before IsSampledOutForPlatform, which reads the number stored below.
    if (std::exchange(state.isSampleValuePublished, true)) return;
    const int value = AnalyticsManager::UserSampleValue();
    Preferences::SetInt(sampleKey, value);
    Preferences::Save();
    FirebaseApplication::ExecuteAfterInit([value](DependencyStatus) {
        try {
            AppPlatform::Instance().SetUserProperty("pkg_sample_value", std::to_string(value));
        } catch (const std::exception& error) {
            Logger().ErrorFormat("Firebase exception: {}, throwing up", error.what());
        }
    });
}

void CallPlatform(std::function<void(AppPlatform&)> call) {
    FirebaseApplication::ExecuteAfterInit([call = std::move(call)](DependencyStatus) {
        AppPlatform& platform = AppPlatform::Instance();
        // Checked when the callback runs, not when it is queued, so whichever of these callbacks
        // runs first sends the IDs ahead of its own data. After ForgetPlayer the next one sends
        // them again.
        if (!std::exchange(state.isDeviceKnownToPlatform, true)) {
            platform.SetUserProperty("vendor_id", Device::UniqueId());
            platform.SetUserProperty("analytics_user_id", AnalyticsManager::InternalUserId());
            platform.SetCrashKey("vendor_id", Device::UniqueId());
        }
        call(platform);
    });
}

// Drops values that are none, copies other non-text values as they are and cuts long text. A text
// of 130 ASCII letters is logged as 130 against the limit of 100 and stored as its first 100; one
// of exactly 100 passes unchanged.
Value::Map ToPlatformParameters(const char* eventName, const Value::Map& parameters) {
    Value::Map converted;
    for (const auto& [key, value] : parameters) {
        if (value.IsNone()) continue;
        const auto* text = value.As<std::string>();
        if (!text) {
            converted.Set(key, value);
            continue;
        }
        const std::string_view front = Utf16::Front(*text, maxPlatformTextLength);
        if (front.size() < text->size())
            Logger().WarningFormat(
                "Event {} has parameter {} value with a length of {} which exceeds Firebase Limit of {}. Trimming "
                "value",
                eventName, key, Utf16::Length(*text), maxPlatformTextLength);
        converted.Set(key, front);
    }
    return converted;
}

// Unlike the pipeline, this still sends an event if the sample value equals the threshold.
bool IsSampledOutForPlatform(const char* eventName) {
    const auto project = Settings::Fetch<AnalyticsProjectSettings>();
    const auto wrapper = Settings::Fetch<AnalyticsWrapperSettings>();
    // The project's list comes first, and the wrapper's is consulted only for names that it lacks.
    // With a threshold of 20, a stored sample value of 20 gives 20 < 20, which is false, so the
    // event goes out; 21 holds it back.
    for (const auto* events : {&project->SampledEvents, &wrapper->SampledEvents})
        if (const auto threshold = events->find(eventName); threshold != events->end())
            return threshold->second < Preferences::GetInt(sampleKey);
    // An event in neither list isn't sampled.
    return false;
}

void LogToPlatform(const char* eventName, Value::Map parameters) {
    if (IsSampledOutForPlatform(eventName)) return;
    // The callback owns the parameters but holds only a pointer to the name, so eventName must be
    // a literal or otherwise outlive the wait for initialisation. Sampling was decided above, at
    // the time of posting.
    CallPlatform([eventName, parameters = std::move(parameters)](AppPlatform& platform) {
        platform.LogEvent(eventName, ToPlatformParameters(eventName, parameters));
    });
}

template <class Parameters>
void Post(const EventPost<Parameters>& post, const Parameters& parameters, Value::Map forPlatform) {
    // The order matters: the sample value is stored before LogToPlatform tests it. The pipeline is
    // given the full parameters even when the platform's map is sampled out.
    PublishSampleValue();
    post(parameters);
    LogToPlatform(post.name, std::move(forPlatform));
}
template <class Parameters>
void Post(const EventPost<Parameters>& post, const Parameters& parameters) {
    Post(post, parameters, post.All(parameters));
}

// Filters as well as sorts: keys that aren't listed are dropped, and listed keys that were never
// set are skipped. From level 5, score 90 and moves 12, the list moves, level, stars gives moves
// 12, level 5.
Value::Map InOrder(const Value::Map& parameters, std::initializer_list<const char*> keys) {
    Value::Map ordered;
    for (const char* key : keys)
        if (const Value* value = parameters.Find(key)) ordered.Set(key, *value);
    return ordered;
}

// A parameter added to an event posted this way reaches the platform only if its key is also added
// to the caller's list.
template <class Parameters>
void Post(const EventPost<Parameters>& post, const Parameters& parameters,
          std::initializer_list<const char*> platformOrder) {
    Post(post, parameters, InOrder(post.All(parameters), platformOrder));
}

// Sends facts about the device once per installation and channel.
void TrySendDeviceInfoOnce() {
    const auto isUnsent = [](const char* key) { return Preferences::GetInt(key) != 1; };
    const auto markSent = [](const char* key) {
        Preferences::SetInt(key, 1);
        Preferences::Save();
    };
    if (!isUnsent(deviceInfoSentKey) && !isUnsent(platformDeviceInfoSentKey)) return;
    PublishSampleValue();
    if (isUnsent(deviceInfoSentKey)) {
        AnalyticsManager::PostDeviceInfo();
        markSent(deviceInfoSentKey);
    }
    // Being sampled out doesn't mark the info as sent, so the next start-up tests it again.
    if (!isUnsent(platformDeviceInfoSentKey) || IsSampledOutForPlatform("device_info")) return;
    // Copies the two helper lambdas, since this function may have returned when the callback runs.
    // The platform's flag is set inside, after LogEvent, so a process that ends before
    // initialisation tries again at a later start.
    CallPlatform([=](AppPlatform& platform) {
        if (!isUnsent(platformDeviceInfoSentKey)) return;  // another start-up may have sent it in the meantime
        DeviceInfoParameters parameters;
        FillDeviceInfo(parameters);
        platform.LogEvent(
            "device_info",
            ToPlatformParameters(
                "device_info",
                InOrder(parameters.Parameters(),
                        {"cpu", "gpu", "gpu_api", "cpu_frequency", "cpu_threads", "gpu_max_texture_size", "gpu_ram",
                         "gpu_shader_level", "screen_height", "screen_width", "screen_ppi", "system_memory"})));
        markSent(platformDeviceInfoSentKey);
    });
}

void PostSessionData() {
    // Changes made during the start-up collect in state.session and go out as one event when it
    // ends. Later, setting the age from 0 to 30 posts once, and setting it to 30 again posts
    // nothing, because the session equals the posted copy.
    if (!state.bootstrapHasEnded || state.session == state.postedSession) return;
    state.postedSession = state.session;
    SessionParameters parameters;
    parameters.Age = state.session.age;
    parameters.Consent = state.session.consent;
    parameters.GameLanguage = state.session.gameLanguage;
    parameters.RegionCode = state.session.regionCode;
    parameters.Cmp = state.session.cmp;
    Post(AnalyticsManager::PostSessionData, parameters, {"lang", "region_code", "consent", "age", "cmp"});
}

}  // namespace

void AnalyticsWrapper::ForgetPlayer() {
    // Also clears bootstrapHasEnded, so session changes wait for the next PostBootstrapEnd. The
    // state is reset now, while ForgetUser waits for the platform's initialisation.
    state = {};
    FirebaseApplication::ExecuteAfterInit([](DependencyStatus) { AppPlatform::Instance().ForgetUser(); });
}

void AnalyticsWrapper::PostAdRequestedEvent(const std::string& adUnit) {
    AdRequestedParameters parameters;
    parameters.AdUnit = adUnit;
    Post(AnalyticsManager::PostAdRequestedEvent, parameters);
}

void AnalyticsWrapper::PostAdLoadedEvent(const AdInfo& ad) { Post(AnalyticsManager::PostAdLoadedEvent, ad); }

void AnalyticsWrapper::PostAdImpressionEvent(const ImpressionData& ad) {
    Post(AnalyticsManager::PostAdImpressionEvent, ad,
         {"ab", "ad_unit", "auction_id", "country", "placement", "ad_network", "instance_name", "precision",
          "instance_id", "segment_name", "encrypted_cpm", "conversion_value", "loading_ms", "lifetime_revenue",
          "revenue"});
}

void AnalyticsWrapper::PostAdErrorEvent(const std::string& adUnit, const std::string& errorType, int errorCode) {
    AdErrorParameters parameters;
    parameters.AdUnit = adUnit;
    parameters.ErrorType = errorType;
    parameters.ErrorCode = errorCode;
    Post(AnalyticsManager::PostAdErrorEvent, parameters);
}

void AnalyticsWrapper::PostAdWillPlayEvent(const std::string& adUnit, const std::string& auctionId,
                                           const std::string& placement, const std::string& adNetwork) {
    AdWillPlayParameters parameters;
    parameters.AdUnit = adUnit;
    parameters.AuctionId = auctionId;
    parameters.Placement = placement;
    parameters.AdNetwork = adNetwork;
    Post(AnalyticsManager::PostAdWillPlayEvent, parameters);
}

void AnalyticsWrapper::PostDataRequest(const std::string& type) {
    DataRequestParameters parameters;
    parameters.Type = type;
    Post(AnalyticsManager::PostDataRequest, parameters);
}

void AnalyticsWrapper::PostDataResponse(const std::string& type, const std::string& response, int timeMS) {
    DataResponseParameters parameters;
    parameters.Type = type;
    parameters.Response = response;
    parameters.TimeMS = timeMS;
    Post(AnalyticsManager::PostDataResponse, parameters);
}

void AnalyticsWrapper::PostConsentSrvRequest() { Post(AnalyticsManager::PostConsentSrvRequest, EventParameters()); }

void AnalyticsWrapper::PostConsentSrvResponse(const std::string& response, int timeMS) {
    ConsentSrvResponseParameters parameters;
    parameters.Response = response;
    parameters.TimeMs = timeMS;
    Post(AnalyticsManager::PostConsentSrvResponse, parameters);
}

void AnalyticsWrapper::PostBootstrapStart(const std::string& id, int totalTimeMS) {
    TrySendDeviceInfoOnce();
    BootstrapParameters parameters;
    parameters.Id = id;
    parameters.TotalTimeMS = totalTimeMS;
    Post(AnalyticsManager::PostBootStrapStart, parameters);
}

void AnalyticsWrapper::PostBootstrapStep(const BootstrapStepAnalyticsData& step) {
    Post(AnalyticsManager::PostBootStrapStep, step);
}

void AnalyticsWrapper::PostBootstrapEnd(const std::string& id, int totalTimeMS, const std::string& error) {
    BootstrapEndParameters parameters;
    parameters.Id = id;
    parameters.TotalTimeMS = totalTimeMS;
    // Without an error the parameter stays unset, so its key is absent instead of carrying an
    // empty text.
    if (!error.empty()) parameters.Error = error;
    Post(AnalyticsManager::PostBootStrapEnd, parameters);
    // Set after the end event was posted, so the session held back until now follows it.
    state.bootstrapHasEnded = true;
    PostSessionData();
}

void AnalyticsWrapper::PostGameData(const std::string& fileName, const std::string& sha1) {
    GameDataParameters parameters;
    parameters.FileName = fileName;
    parameters.SHA1 = sha1;
    Post(AnalyticsManager::PostGameData, parameters);
}

void AnalyticsWrapper::PostAssetLoaded(const AssetLoadedData& asset) { Post(AnalyticsManager::PostAssetLoaded, asset); }

void AnalyticsWrapper::PostXPromoClick(const XPromoClickData& data) {
    Post(AnalyticsManager::PostXPromoClick, data,
         {"campaign_id", "creative_id", "placement", "trigger", "target_app_id", "impression_uuid", "action",
          "video_length", "watched"});
}

void AnalyticsWrapper::PostXPromoImpression(const XPromoImpressionData& data) {
    Post(AnalyticsManager::PostXPromoImpression, data,
         {"campaign_id", "creative_id", "placement", "trigger", "target_app_id", "impression_uuid"});
}

void AnalyticsWrapper::PostXPromoCampaign(const XPromoCampaignData& data) {
    // The platform's map is built separately because one value differs: control_group becomes the
    // text True or False and stands last, while the pipeline still gets the Boolean in data.
    Value::Map forPlatform =
        InOrder(AnalyticsManager::PostXPromoCampaign.All(data),
                {"campaign_id", "creative_id", "placement", "asset_loaded", "target_app_id", "impression_uuid"});
    forPlatform.Set("control_group", data.ControlGroup ? "True" : "False");  // the app platform has no Boolean values
    Post(AnalyticsManager::PostXPromoCampaign, data, std::move(forPlatform));
}

void AnalyticsWrapper::PostXPromoComplete(const XPromoCompleteData& data) {
    Post(AnalyticsManager::PostXPromoComplete, data,
         {"campaign_id", "impression_uuid", "source_app_id", "source_device_type", "source_device_id"});
}

void AnalyticsWrapper::UpdateIDFA(const std::string& value) {
    PublishSampleValue();
    AnalyticsManager::SetAdvertisingID(value);
    CallPlatform([value](AppPlatform& platform) { platform.SetUserProperty("IDFA", value); });
}

void AnalyticsWrapper::UpdateNetworkPing(int milliseconds) {
    PublishSampleValue();
    AnalyticsManager::SetNetworkPing(milliseconds);
    CallPlatform(
        [milliseconds](AppPlatform& platform) { platform.SetUserProperty("net_ping", std::to_string(milliseconds)); });
}

void AnalyticsWrapper::UpdateUserBackendID(const std::string& id) {
    PublishSampleValue();
    AnalyticsManager::SetBackendID(id);
    CallPlatform([id](AppPlatform& platform) {
        platform.SetUserProperty("backend_id", id);
        platform.SetCrashUserId(id);
    });
}

void AnalyticsWrapper::UpdateConsentData(std::optional<int> age, std::optional<bool> gdpr) {
    // Absent values overwrite what was known: no age gives 0 and no answer gives NotAsked, while
    // 30 and false give 30 and Refused. Both fields change before the single post.
    state.session.age = age.value_or(0);
    state.session.consent = !gdpr ? "NotAsked" : *gdpr ? "Given" : "Refused";
    PostSessionData();
}
void AnalyticsWrapper::UpdateSessionLanguageRegion(const std::string& language, const std::string& region) {
    // Both fields are stored before posting, so a change of language and region gives one event,
    // not two.
    state.session.gameLanguage = language;
    state.session.regionCode = region;
    PostSessionData();
}
void AnalyticsWrapper::UpdateSessionAge(int value) {
    state.session.age = value;
    PostSessionData();
}
void AnalyticsWrapper::UpdateSessionGDPR(bool given) {
    // NotAsked can't be restored from here; that takes UpdateConsentData without a gdpr value, or
    // a reset of the state.
    state.session.consent = given ? "Given" : "Refused";
    PostSessionData();
}
void AnalyticsWrapper::UpdateSessionCmp(const std::string& value) {
    state.session.cmp = value;
    PostSessionData();
}
// Ignores the status, because session events have no field for it.
void AnalyticsWrapper::UpdateSessionAtt(int /*status*/) { PostSessionData(); }

}  // namespace brisklane
