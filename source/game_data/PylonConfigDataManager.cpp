#include "game_data/PylonConfigDataManager.h"

#include <boost/describe/enum_to_string.hpp>
#include <istream>

#include "analytics/mirror/FirebaseApplication.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/storage/Convert.h"
#include "game/config/ConfigManager.h"
#include "game/profile/LocalDataManager.h"
#include "game_data/DefaultPylonBuilder.h"
#include "sdk/RemoteConfig.h"

namespace brisklane {
namespace {

constexpr HttpRequester::Configuration requests{.Timeout = 10, .Concurrency = 2};

// Stored on the device, so that the player stays in the last known experiment while offline.
constexpr const char* experimentKey = "experiment";
constexpr const char* variantKey = "variant";

using Service = std::shared_ptr<DefaultPylonService>;

// --- remote configuration

std::string SavePreference(const char* key, const std::string& value) {
    if (value.empty())
        Preferences::Delete(key);
    else
        Preferences::SetText(key, value);
    return value;
}

void FetchComplete(const Task<>& fetching) {
    LogInfo("{}", fetching.IsCancelled() ? "Fetch canceled."
                  : fetching.IsFailed()  ? "Fetch encountered an error."
                                         : "Fetch completed successfully!");
    RemoteConfig& remote = RemoteConfig::Instance();
    const RemoteConfig::FetchInfo info = remote.LastFetch();
    LogInfo("{}", boost::describe::enum_to_string(info.Status, ""));
    switch (info.Status) {
        case RemoteConfigStatus::Success: {
            remote.Activate();
            const std::string experiment = SavePreference(experimentKey, remote.GetText(experimentKey));
            const std::string variant = SavePreference(variantKey, remote.GetText(variantKey));
            LogInfo("***** A/B Test name {} {}", experiment, variant);
            break;
        }
        case RemoteConfigStatus::Failure:
            if (info.Failure == RemoteConfigFailure::Throttled)
                LogInfo("Fetch throttled until {}", ToPlainText(info.ThrottledUntil));
            else if (info.Failure == RemoteConfigFailure::Error)
                LogInfo("Fetch failed for unknown reason");
            break;
        case RemoteConfigStatus::Pending:
            LogInfo("Latest Fetch call still pending.");
            break;
    }
}

// --- game data

void PassGamedataObjectsToSystems(const GamedataObjects& objects) {
    ConfigManager& documents = ConfigManager::Instance();
    documents.ClearGameData();
    for (const GamedataObject& object : objects)
        documents.AddGameData(object.Identifier.Name, Convert::ToStream(object.Content));
    if (documents.ConfigLoaded) {
        documents.LoadGameConfigData();
    } else {
        LocalDataManager::Instance().Init();
        documents.InitConfigManager();
    }
}

Task<> BootstrapFromLocalGamedata(Service service, std::stop_token stop) {
    const GamedataObjects objects = AWAIT(service->LoadGamedata(stop));
    if (stop.stop_requested()) throw TaskCanceledException();
    PassGamedataObjectsToSystems(objects);
}

// Returns false if there is no update or the check fails. The game then uses the data on the device.
Task<bool> CheckForUpdates(Service service, std::stop_token stop) {
    const ClientExperiment experiment{Preferences::GetText(experimentKey, "default"),
                                      Preferences::GetText(variantKey, "default")};
    LogInfo("*****SetExperiment {} {}", experiment.experiment, experiment.variant);
    bool hasUpdate = false;
    try {
        AWAIT(service->SetExperiment(experiment, stop));
        hasUpdate = AWAIT(service->UpdateManifest(stop));
    } catch (const OperationCanceledException&) {
        throw;
    } catch (...) {
        LogInfo("CheckForUpdates {}", Describe(std::current_exception()));
    }
    LogInfo("CheckForUpdates {}", ToText(hasUpdate));
    co_return hasUpdate;
}

// Returns false if the update fails. The game then uses the data on the device.
Task<bool> UpdateGamedata(Service service, std::stop_token stop) {
    try {
        AWAIT(service->StageGamedataUpdate(stop));
        AWAIT(service->ApplyGamedataUpdate(stop));
        AWAIT(BootstrapFromLocalGamedata(service, stop));
        co_return true;
    } catch (const OperationCanceledException&) {
        throw;
    } catch (...) {
        LogWarning("UpdateGamedata Exception {}", Describe(std::current_exception()));
        co_return false;
    }
}

Task<> BringUpToDate(Service service, std::stop_token stop) {
    if (AWAIT(CheckForUpdates(service, stop))) {
        if (AWAIT(UpdateGamedata(service, stop))) co_return;
    }
    AWAIT(BootstrapFromLocalGamedata(service, stop));
}

}  // namespace

Task<> PylonConfigDataManager::LoadRemoteConfigHandler() {
    LogInfo("LoadRemoteConfigHandler {}", ToText(FirebaseApplication::Initialized()));
    LocalDataManager::Instance().AssignUserSegment();
    if (!FirebaseApplication::Initialized()) co_return;

    AppPlatform::Instance().CollectCrashes();
    AWAIT(FetchDataAsync());
}

Task<> PylonConfigDataManager::FetchDataAsync() {
    LogInfo("Fetching data...");
    const Task<> fetching = RemoteConfig::Instance().Fetch();
    AWAIT(WhenAny({fetching}));
    FetchComplete(fetching);
}

void PylonConfigDataManager::InitializePylonService() {
    const Log log(LogChannels::Console("pylon", LogLevel::All));
    pylonService = DefaultPylonBuilder::FromLoadSettings(log, std::make_shared<HttpRequester>(log, requests));
}

Task<> PylonConfigDataManager::BootstrapFromLocalManifest(std::stop_token stop) {
    // Keep the service, because a restart of the game may replace it.
    const Service service = pylonService;
    try {
        gamedataHash = service->LoadManifest().gamedata;
        AWAIT(BringUpToDate(service, stop));
        co_return;
    } catch (const OperationCanceledException&) {
        throw TaskCanceledException();  // the next start loads the documents itself
    } catch (...) {
        LogError("BootstrapFromLocalManifest Exception {}", Describe(std::current_exception()));
    }
    PassGamedataObjectsToSystems({});  // use only built-in documents
}

}  // namespace brisklane
