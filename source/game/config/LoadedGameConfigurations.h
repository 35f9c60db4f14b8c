#pragma once

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "game/config/ConfigManager.h"
#include "game/config/ConfigRecord.h"

namespace brisklane {

struct APFTUEScriptData;
struct AppAnnouncementData;
struct AppUpdateData;
struct AssetBundleInfoData;
struct BoostersList;
struct FTUEScriptData;
struct MiscellaneousData;
struct RewardsData;
struct StageAssetBundleInfoData;
struct StoreIAPData;

// The parsed configuration documents that several rooms read; those of a single one are its own (`OwnDocument`).
// Include the document's header (game/config/records/) to look inside.
// Every load puts new records in place; who keeps an old one goes on seeing it.
class LoadedGameConfigurations : public engine::Singleton<LoadedGameConfigurations> {
public:
    ConfigRecord<MiscellaneousData> miscellaneousConfigs;
    ConfigRecord<RewardsData> rewardConfig;
    ConfigRecord<BoostersList> boosterConfig;
    ConfigRecord<StoreIAPData> storeIAPConfig;
    ConfigRecord<FTUEScriptData> ftueConfig;
    ConfigRecord<APFTUEScriptData> apFtueConfig;
    ConfigRecord<AppUpdateData> appUpdateData;
    ConfigRecord<AssetBundleInfoData> assetBundleConfig;
    ConfigRecord<AppAnnouncementData> appAnnouncementData;
    ConfigRecord<StageAssetBundleInfoData> stageAssetBundleConfig;
    bool configsLoaded = false;  // a load has run to its end

    // At the end of a load, with all records new. Listen from the start of the program on, so that the first one is not
    // missed.
    engine::Event<> AllLoaded;

    void SetConfigManager(ConfigManager* manager) { configManager = manager; }
    // Parses all documents in their order. A downloaded one that can't be read gives way to the built-in one; an error
    // in that one ends the load and goes to the caller, and later documents keep their old records.
    void LoadConfigs();
    // The levels bundle, which may bring a tutorial script of its own.
    void SetAssetBundle(ConfigManager::TextAssets bundle);
    // That of the league's stages.
    void SetStageAssetBundle(ConfigManager::TextAssets bundle);

private:
    void LoadLevelTutorial();

    ConfigManager* configManager = nullptr;
};

}  // namespace brisklane
