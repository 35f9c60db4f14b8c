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

// The parsed configuration documents that several modules use. If only one module uses a document, it's an
// `OwnDocument`. To access a document's members, include its header from game/config/records/.
// Each load replaces all documents. Copies of a `ConfigRecord` keep the old data.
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
    bool configsLoaded = false;

    // Raised at the end of each load. To receive the first one, subscribe when the program starts.
    engine::Event<> AllLoaded;

    void SetConfigManager(ConfigManager* manager) { configManager = manager; }
    // Parses all documents. If a downloaded document can't be read, the built-in one is used. If that fails too, the
    // error is thrown, and the documents after it keep their old data.
    void LoadConfigs();
    // Sets the levels bundle, which may contain a tutorial script.
    void SetAssetBundle(ConfigManager::TextAssets bundle);
    void SetStageAssetBundle(ConfigManager::TextAssets bundle);

private:
    void LoadLevelTutorial();

    ConfigManager* configManager = nullptr;
};

}  // namespace brisklane
