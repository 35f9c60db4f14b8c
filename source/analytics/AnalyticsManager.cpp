/*
 * Builds the event pipeline from the settings and passes posted events to its service, unless
 * sampling excludes them. The static methods share one Pipeline object, which they reach through
 * Current(). Its fields exist from the start, so properties can be set before Init, but the
 * service is created in Init, and until then PostEvent drops events with a warning. Init also
 * registers ForgetPlayer and ResetInstallation as reactions to the current player leaving or being
 * deleted.
 */
#include "analytics/AnalyticsManager.h"

#include <atomic>
#include <boost/describe/enum_to_string.hpp>
#include <random>

#include "analytics/AnalyticsSettings.h"
#include "analytics/PipelineState.h"
#include "analytics/pipeline/AndroidWorkerBackend.h"
#include "analytics/pipeline/DefaultAnalyticsService.h"
#include "analytics/pipeline/DeviceInfo.h"
#include "analytics/pipeline/HttpBackend.h"
#include "analytics/pipeline/SessionHandler.h"
#include "engine/core/Clock.h"
#include "engine/core/Guid.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Settings.h"
#include "foundation/build/NativeUtilities.h"
#include "foundation/storage/EncryptedFileStorage.h"
#include "game/profile/CurrentPlayer.h"

namespace brisklane {
namespace {

constexpr const char* userIdKey = "AnalyticsPackage_UserID";
constexpr const char* sampleKey = "AnalyticsPackage_UserSampleVal";

struct Pipeline {
    std::shared_ptr<EventFields> fields = std::make_shared<EventFields>();
    // Set by InitWithCommonProperties and cleared by ForgetPlayer, which allows one initialization
    // per player.
    bool hasCommonProperties = false;

    // --- set by Init
    std::shared_ptr<DefaultAnalyticsService> service;
    std::shared_ptr<SessionHandler> sessions;
    std::map<std::string, int> sampledEvents;
    // Atomic because ResetInstallation can change it while PostEvent reads it on another thread.
    std::atomic<int> userSampleValue = 100;
};

// Only replaced while no other thread posts events: before `Init` and between tests.
std::unique_ptr<Pipeline>& Current() {
    // The pointer is allocated and never deleted, so no destructor removes the pipeline at process
    // exit while other code may still post events.
    static auto& pipeline = *new std::unique_ptr<Pipeline>(new Pipeline);
    return pipeline;
}
// The quit listener holds its own reference to the service, so replacing the pipeline might not
// end the service. That's why it's shut down explicitly first.
const OnProcessReset forget([] {
    if (Current()->service) Current()->service->Shutdown();
    Current() = std::make_unique<Pipeline>();
});

// Keeps values that are already stored, so an installation has the same id and sample value at
// every start. The remainder is taken before the cast to int, while the number is still unsigned,
// so the result is 0 to 99: 4294967295 gives 95.
void CreateMissingIds() {
    if (!Preferences::Has(userIdKey)) Preferences::SetText(userIdKey, NewGuid());
    // Don't use the game's random generator, because its numbers would then differ between the first start and later
    // ones.
    if (!Preferences::Has(sampleKey)) Preferences::SetInt(sampleKey, static_cast<int>(std::random_device()() % 100));
}

// Runs in Init and again in ResetInstallation. The ids must be created first, because they are
// read below. A repeated call only yields new ids if the stored ones are gone by then.
void FillFields(EventFields& fields) {
    CreateMissingIds();
    const DeviceFacts& facts = Device::Facts();
    fields.SetCore("platform", "Android");
    fields.SetCore("app_id", facts.AppId);
    fields.SetCore("app_version", facts.AppVersion);
    fields.SetCore("user_id", Preferences::GetText(userIdKey));
    fields.SetCore("vendor_id", Device::UniqueId());
    fields.SetCore("sample_val", Preferences::GetInt(sampleKey));
    fields.SetCore("install_source", NativeUtilities::GetInstallerPackageName());

    fields.SetDevice("category", facts.Kind);
    fields.SetDevice("model", facts.Model);
    fields.SetDevice("os", facts.OperatingSystem);
    fields.SetDevice("locale", facts.Culture);
    const UtcTime now = Clock::UtcNow();
    // Subtracts two readings of the same instant, so the result is just the offset: 7200 for
    // UTC+2, -18000 for UTC-5.
    const auto eastOfUtc = Clock::ToLocal(now).time_since_epoch() - now.time_since_epoch();
    fields.SetDevice("tz_offset_sec", std::chrono::duration_cast<std::chrono::seconds>(eastOfUtc).count());
}

std::shared_ptr<PersistentAnalyticsEventLog> CreateEventLogger(const AnalyticsPackageSettings& settings) {
    const Log& log = AnalyticsLogger();
    const std::string root = DataFolder::Root().string();
    // Encrypted and plain events get separate folders, so changing the switch doesn't mix the two
    // formats. The default path becomes "quvo_analytics/enc" or "quvo_analytics/raw".
    const std::string path = settings.PersistantPath + (settings.UseEncryptionForStorage ? "/enc" : "/raw");
    auto storage = settings.UseEncryptionForStorage ? EncryptedFileStorageFactory(log, root).Create({path})
                                                    : FileStorageFactory(log, root).Create({path});
    return PersistentAnalyticsEventLog::CreateAnalyticsEventLog(path, settings.ChunkSizeThresholdKB,
                                                                settings.StorageLimitKB, std::move(storage), log);
}

// Uses the device's upload worker, unless events must be compressed, because the worker can't do that.
std::shared_ptr<IBackend> CreateBackend(const AnalyticsPackageSettings& package,
                                        const AnalyticsProjectSettings& project) {
    std::string address = project.BaseURL;
    if (address.ends_with('/')) address.pop_back();
    if (package.UseCompressionForFlush) {
        const HttpRequester::Configuration requests{.Timeout = package.WebRequestTimeoutSeconds, .Concurrency = 1};
        return std::make_shared<HttpBackend>(HttpBackend::Configuration{address, true, project.DebugEnabled},
                                             std::make_shared<HttpRequester>(AnalyticsLogger(), requests),
                                             AnalyticsLogger());
    }
    const DeviceFacts& facts = Device::Facts();
    AndroidWorkerBackend::Configuration backend;
    backend.BaseURL = address;
    backend.UserAgent = facts.ProductName + "/" + facts.AppVersion + " (" + facts.OperatingSystem + ") Android";
    backend.EventsStorageFolderPath = (DataFolder::Root() / package.PersistantPath).string();
    // The division rounds down, and the added 1 makes room for the remainder. The defaults give
    // 10240 / 128 + 1 = 81, and a limit of 1000 KB gives 7 + 1 = 8. The chunk size must not be 0.
    backend.MaximumNumberOfChunks = package.StorageLimitKB / package.ChunkSizeThresholdKB + 1;
    backend.ConnectionTimeoutInSeconds = package.WebRequestTimeoutSeconds;
    backend.DebugEnabled = project.DebugEnabled;
    return std::make_shared<AndroidWorkerBackend>(std::move(backend), AnalyticsLogger());
}

}  // namespace

// The order matters. Fields, sample value and sampled events are set before the service, because
// PostEvent uses them as soon as there is a service.
void AnalyticsManager::Init() {
    Pipeline& pipeline = *Current();
    const auto package = Settings::Fetch<AnalyticsPackageSettings>();
    const auto project = Settings::Fetch<AnalyticsProjectSettings>();
    SceneObject& object = SceneObject::Create("Analytics_AppStateCallback");
    // The listener must outlive the first scene, because the service and the session handler
    // depend on its callbacks.
    object.KeepAcrossScenes();
    AppStateListener& listener = object.Add<AppStateListener>();

    FillFields(*pipeline.fields);
    pipeline.userSampleValue = Preferences::GetInt(sampleKey);
    pipeline.sampledEvents = project->SampledEvents;
    AnalyticsEvent::StartClock();

    const auto events = CreateEventLogger(*package);
    const auto service = std::make_shared<DefaultAnalyticsService>(events, pipeline.fields, AnalyticsLogger(),
                                                                   package->AutoFlushDelayInSeconds);
    // Captures the service itself instead of asking Current(), so quitting shuts down this service
    // even if the pipeline has been replaced.
    listener.OnAppQuit.Add([service] { service->Shutdown(); });
    pipeline.service = service;

    // The handler posts through PostEvent, so pipeline.service must be set before Begin. Otherwise
    // events from the start of the session would be dropped.
    const auto sessions = std::make_shared<SessionHandler>(
        SessionHandler::Configuration{package->SessionTimeoutSeconds, package->EngagementTrackingIntervalInSeconds},
        pipeline.fields, PostEvent);
    sessions->Begin(listener);
    pipeline.sessions = sessions;

    CurrentPlayer::Instance().Left.Add(ForgetPlayer);
    CurrentPlayer::Instance().Deleted.Add(ResetInstallation);
    const auto backend = CreateBackend(*package, *project);
    if (package->UseCompressionForFlush || package->UseEncryptionForStorage)
        AnalyticsBridge::SendWhenClosed([backend, events] { return backend->Flush(events, {}); });
    // The service can already receive events before this call, while it has no backend yet.
    service->SetupBackend(backend, package->UseAutoFlushFeature, package->EventsToTriggerFlush);
}

void AnalyticsManager::ForgetPlayer() {
    Current()->fields->ForgetPlayer();
    Current()->hasCommonProperties = false;
}

// Old events are dropped before the fields change, and the new session starts last, so that its
// events carry the new ids and are sampled with the new value. Common properties stay, because
// only ForgetPlayer removes them.
void AnalyticsManager::ResetInstallation() {
    Pipeline& pipeline = *Current();
    if (!pipeline.service) return;
    pipeline.service->DropEvents();
    FillFields(*pipeline.fields);
    pipeline.userSampleValue = Preferences::GetInt(sampleKey);
    pipeline.sessions->OnNewSession();
}

void AnalyticsManager::InitWithCommonProperties(const CommonParameters& common) {
    // The flag is set even on the first call, so a second call throws before it changes any
    // property. SetCommonProperty ignores the flag and can be called at any time.
    if (std::exchange(Current()->hasCommonProperties, true))
        throw InvalidOperationException("Function already called, please use SetCommonProperty.");
    for (const auto& [key, value] : common.Parameters()) SetCommonProperty(key, value);
}

void AnalyticsManager::SetCommonProperty(std::string_view key, Value value) {
    Current()->fields->SetCommon(key, std::move(value));
}
void AnalyticsManager::SetCoreProperty(std::string_view key, Value value) {
    Current()->fields->SetCore(key, std::move(value));
}

// Returns an empty text if the field doesn't hold a string.
std::string AnalyticsManager::InternalUserId() {
    const Value id = Current()->fields->GetCore("user_id");
    return id.As<std::string>() ? *id.As<std::string>() : "";
}
int AnalyticsManager::UserSampleValue() { return Current()->userSampleValue; }

void AnalyticsManager::PostEvent(const AnalyticsEvent& event) {
    const Pipeline& pipeline = *Current();
    if (!pipeline.service) {
        LogWarning("Analytics hasn't started yet, dropping {}", event.ToString());
        return;
    }
    const auto sampled = pipeline.sampledEvents.find(event.EventName);
    // With a limit of 25, sample values 0 to 24 send the event and 25 to 99 don't. A limit of 0
    // blocks everyone, 100 blocks no one, and events without an entry always pass. The decision
    // for an installation stays the same until its sample value changes.
    if (sampled != pipeline.sampledEvents.end() && pipeline.userSampleValue >= sampled->second) return;
    pipeline.service->PostEvent(event);
}

PipelineState PipelineState::Now() {
    const auto& service = Current()->service;
    if (!service) return {};
    // The values are assigned by position, so their order must match the members of PipelineState.
    // A response without a name becomes an empty text.
    return {service->ChunksStarted(), service->InFlush(),
            boost::describe::enum_to_string(service->LastFlushServerResponse(), ""), service->LastFailure(),
            service->PendingEvents()};
}

// Goes through PostEvent like other events, so it's dropped before Init and can be sampled under
// "device_info".
void AnalyticsManager::PostDeviceInfo() {
    DeviceInfoParameters parameters;
    FillDeviceInfo(parameters);
    parameters.Chipset = RetrieveChipset();
    PostEvent(AnalyticsEvent("device_info", parameters.Parameters(), WithDevice));
}

}  // namespace brisklane
