#include "game/config/LoadedGameConfigurations.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "game/config/OwnDocument.h"
#include "game/config/records/AppNoticeData.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/config/records/BattlePassConfigData.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/GameEventsData.h"
#include "game/config/records/HelpConfigData.h"
#include "game/config/records/LeagueConfig.h"
#include "game/config/records/LevelMovesConfig.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/OffersConfig.h"
#include "game/config/records/QuestConfigData.h"
#include "game/config/records/RewardsData.h"
#include "game/config/records/StoreIAPData.h"
#include "game/config/records/TaskData.h"
#include "game/config/records/TutorialScripts.h"
#include "game/config/records/UIConfigData.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

using namespace engine;

namespace {

// Runs `use` on the document's text and, when that fails, on the built-in one.
template <class Use>
void WithFallback(const ConfigManager& manager, const std::string& key, const std::string& text, Use use) {
    try {
        use(text);
    } catch (const Exception& error) {
        const std::string& builtIn = manager.GetDefaultConfig(key);
        if (text == builtIn) throw FormatException("configs/" + key + ": " + error.what());
        LogWarning("{} gives way to the built-in document: {}", key, error.what());
        use(builtIn);
    }
}

class DocumentReader {
public:
    explicit DocumentReader(ConfigManager& manager) : manager(manager) {}

    template <class T>
    ConfigRecord<T> Read(const std::string& key, JsonRules rules) {
        ConfigRecord<T> record;
        WithFallback(manager, key, manager.ConfigStringGameData(key),
                     [&](const std::string& text) { record = ConfigRecord(FromJson<T>(text, rules)); });
        return record;
    }

private:
    ConfigManager& manager;
};

}  // namespace

std::vector<DocumentOfFeature>& DocumentOfFeature::All() {
    static std::vector<DocumentOfFeature> all;
    return all;
}

void LoadedGameConfigurations::LoadConfigs() {
    constexpr JsonRules fieldNames = JsonRules::FieldNames, general = JsonRules::General;
    DocumentReader documents(*configManager);

    WithFallback(*configManager, "LANGUAGES_CONFIG", configManager->ConfigStringGameData("LANGUAGES_CONFIG"),
                 [](const std::string& text) {
                     LanguageManager::Instance().SetLangData(FromJson<LanguagesData>(text, general));
                 });
    ftueConfig = documents.Read<FTUEScriptData>("FTUE_SCRIPT_CONFIG", fieldNames);
    miscellaneousConfigs = documents.Read<MiscellaneousData>("MISCELLANEOUS_CONFIG", fieldNames);
    rewardConfig = documents.Read<RewardsData>("REWARDS_BOX_CONFIG", fieldNames);
    boosterConfig = documents.Read<BoostersList>("BOOSTERS_CONFIG", fieldNames);
    storeIAPConfig = documents.Read<StoreIAPData>("STORE_IAP_CONFIG", fieldNames);
    TasksLoaded(documents.Read<TaskData>("TASK_CONFIG", fieldNames));
    helpConfig = documents.Read<HelpConfigData>("HELP_CONFIG", fieldNames);
    gameEventsData = documents.Read<GameEventsData>("GAME_EVENTS_CONFIG", fieldNames);
    appUpdateData = documents.Read<AppUpdateData>("APP_UPDATE_DATA", fieldNames);
    assetBundleConfig = documents.Read<AssetBundleInfoData>("LEVEL_ASSET_BUNDLE_INFO_CONFIG", fieldNames);
    LoadLevelTutorial();
    levelMovesConfig = documents.Read<LevelMovesConfig>("LEVEL_MOVES_CONFIG", fieldNames);
    appAnnouncementData = documents.Read<AppAnnouncementData>("APP_ANNOUNCEMENT_DATA", fieldNames);
    offersConfig = documents.Read<OffersConfig>("OFFERS_CONFIG", fieldNames);
    leagueConfig = documents.Read<LeagueConfig>("LEAGUE_CONFIG", general);
    stageAssetBundleConfig = documents.Read<StageAssetBundleInfoData>("STAGE_ASSET_BUNDLE_INFO_CONFIG", general);
    questConfig = documents.Read<QuestConfigData>("QUEST_CONFIG", general);
    for (const auto& [key, read] : DocumentOfFeature::All())
        WithFallback(*configManager, key, configManager->ConfigStringGameData(key), read);
    uiConfigDataConfig = documents.Read<UIConfigData>("UI_CONFIG_DATA", general);
    starTournamentConfig = documents.Read<StarTournamentDataConfig>("STAR_TOURNAMENT_CONFIG", general);
    corvanePassConfig = documents.Read<BattlePassConfigData>("CORVANE_PASS_CONFIG", general);
    SeasonPassLoaded(corvanePassConfig);
    AllLoaded();
    configsLoaded = true;
}

void LoadedGameConfigurations::SetAssetBundle(ConfigManager::TextAssets bundle) {
    configManager->SetAssetBundle(bundle);
    if (!bundle) return;
    LoadLevelTutorial();
    LocalDataManager::Instance().LoadLevelAssets(std::move(bundle));
}

void LoadedGameConfigurations::SetStageAssetBundle(ConfigManager::TextAssets bundle) {
    LocalDataManager::Instance().LoadStageAssets(std::move(bundle));
}

void LoadedGameConfigurations::LoadLevelTutorial() {
    const std::string key = "APFTUE_SCRIPT_CONFIG";
    WithFallback(*configManager, key, configManager->ConfigStringData(key), [this](const std::string& text) {
        apFtueConfig = ConfigRecord(FromJson<APFTUEScriptData>(text, JsonRules::FieldNames));
    });
}

}  // namespace brisklane
