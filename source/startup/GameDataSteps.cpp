/*
 * Fetches the game's configuration, bundles and downloadable area content during the start-up.
 * Several steps hand back the task of a manager, so they end when that task does. Others wait by
 * themselves, for a limited time or for a callback.
 */
#include "startup/GameDataSteps.h"

#include "analytics/mirror/FirebaseApplication.h"
#include "game/interfaces/LiveEvents.h"
#include "game_data/AddressableManager.h"
#include "game_data/AssetBundleManager.h"
#include "game_data/PylonConfigDataManager.h"

namespace brisklane {

constexpr float platformTimeout = 3;  // seconds

// Checks once per frame and ends without an error after three seconds of unscaled time, about 180
// frames at 60 per second.
Task<> FirebaseBootstrapper::Run(std::stop_token) {
    for (float left = platformTimeout; left > 0 && !FirebaseApplication::Initialized();
         left -= Clock::UnscaledFrameTime()) {
        AWAIT(Yield());
    }
}

Task<> RemoteConfigBootstrapper::Run(std::stop_token) {
    return PylonConfigDataManager::Instance().LoadRemoteConfigHandler();
}

Task<> PylonInitBootstrapper::Run(std::stop_token) {
    PylonConfigDataManager::Instance().InitializePylonService();
    return FinishedTask();
}

Task<> ConfigUpdateLoadBootstrapper::Run(std::stop_token stop) {
    return PylonConfigDataManager::Instance().BootstrapFromLocalManifest(std::move(stop));
}

Task<> LoadLevelsBundleBootstrapper::Run(std::stop_token) {
    return AssetBundleManager::Instance().LoadLevelAssetBundle();
}
Task<> LoadStagesBundleBootstrapper::Run(std::stop_token) {
    return AssetBundleManager::Instance().LoadStageAssetBundle();
}

// The area index decides which way Run goes, so it belongs in the log.
std::string AddressableBootstrapper::LogSuffix() const { return " " + std::to_string(CurrentArea::Get().Index()); }

Task<> AddressableBootstrapper::Run(std::stop_token) {
    if (CurrentArea::Get().Index() < AddressableManager::FirstAreaWithContent) {
        AddressableManager::DownloadAddressable();  // in the background
        co_return;
    }
    if (AWAIT(AddressableManager::CheckAddressableDownloaded())) co_return;
    const TaskSource<> arrival;
    // The callback keeps its own copy of the source, and the step ends when it sets the result.
    AddressableManager::Instance()->DownloadAddressable([arrival] { arrival.SetResult(); });
    AWAIT(arrival.GetTask());
}

}  // namespace brisklane
