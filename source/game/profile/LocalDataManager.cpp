/*
 * Sets up the player's state and finds the texts of levels. `Init` loads the user data first,
 * since the segment is read from it, and then shortens the list of orders and reports the segment.
 * `GetLevelTextAsset` tries an edited level, then the bundle, then the game's content, and notes
 * which of them it chose.
 */
#include "game/profile/LocalDataManager.h"

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "game/GameReports.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/EditedLevels.h"

namespace brisklane {

using namespace engine;

namespace {

eUserSegment DrawSegment() {
    const int drawn = Random::Rules().Range(1, 10);
    // 1 to 3 give segment A, 4 to 6 give C, and higher numbers give B.
    return drawn <= 3 ? eUserSegment::SEGMENT_A : drawn <= 6 ? eUserSegment::SEGMENT_C : eUserSegment::SEGMENT_B;
}

}  // namespace

void LocalDataManager::Init() {
    UserData.Init();
    DeliveredOrders::KeepSmall();
    AssignUserSegment();
}

void LocalDataManager::AssignUserSegment() {
    // Draws only if the profile has no segment yet. The property is reported on each call, so that
    // it fits the profile that has just been loaded.
    const bool isNew = UserData.UserSegment == eUserSegment::NONE;
    if (isNew) UserData.UserSegment = DrawSegment();
    const std::string name = boost::describe::enum_to_string(UserData.UserSegment.Get(), "");
    GameReports::UserProperty("bl_ab_segment", name);
    if (isNew) LogInfo("****Segment set as UserProperty {}", name);
}

std::optional<std::string> LocalDataManager::GetLevelTextAsset(int levelId, bool mainProgression) {
    const std::string name = std::to_string(levelId);
    // Level 12 is "levels/12" in the main progression and "stages/12" otherwise. Edited levels and
    // the content use this path, but a bundle is asked for just "12".
    const std::string path = (mainProgression ? "levels/" : "stages/") + name;
    if (auto edited = EditedLevels::Find(path)) {
        currentLevelLoadSource = EditedLevels::source;
        return edited;
    }
    // Once a bundle is set, its answer is final: a level that it lacks isn't looked up in the
    // content. The source is set before the text is fetched, so it names the place that was asked,
    // even if there was no text.
    if (const ConfigManager::TextAssets& bundle = mainProgression ? levelsAB : stagesAB) {
        const LoadedGameConfigurations& configs = LoadedGameConfigurations::Instance();
        currentLevelLoadSource =
            "AB_v" + (mainProgression ? configs.assetBundleConfig->AndroidLevelAssetBundleVersion
                                      : configs.stageAssetBundleConfig->AndroidStageAssetBundleVersion);
        return bundle(name);
    }
    currentLevelLoadSource = "local";
    return Content::Text(path);
}

std::optional<APFTUEScriptData> LocalDataManager::GetAPFTUEScript() const {
    const ConfigRecord<APFTUEScriptData>& script = LoadedGameConfigurations::Instance().apFtueConfig;
    return script ? std::optional(*script) : std::nullopt;
}

std::optional<std::string> LocalDataManager::GetLevelDirectory() const {
    switch (Preferences::GetInt("LevelSet")) {
        case 0:
            return "Levels/";
        case 1:
            return "LevelsSetB/";
        default:
            return std::nullopt;
    }
}

}  // namespace brisklane
