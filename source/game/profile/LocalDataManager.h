#pragma once

#include <optional>
#include <string>

#include "engine/core/Singleton.h"
#include "game/config/ConfigManager.h"
#include "game/config/records/TutorialScripts.h"
#include "game/profile/UserData.h"

namespace brisklane {

// Provides the player's state and the texts of levels. Levels come from the downloaded bundles, or from the game's
// content if there are none.
class LocalDataManager : public engine::Singleton<LocalDataManager> {
public:
    // Call this at the start, and again whenever another profile has been loaded.
    void Init();

    // Puts new players into a random group for A/B tests. They stay in it for good.
    void AssignUserSegment();

    brisklane::UserData UserData;
    bool SkipFtue = false;

    std::optional<std::string> GetLevelTextAsset(int levelId, bool mainProgression);
    // The source of the last level: "AB_v" and the version of the bundle, "local", or "Edited".
    const std::string& CurrentLevelLoadSource() const { return currentLevelLoadSource; }
    std::optional<APFTUEScriptData> GetAPFTUEScript() const;
    // The folder of the levels that the preference "LevelSet" selects. No value if the preference is invalid.
    std::optional<std::string> GetLevelDirectory() const;
    void LoadLevelAssets(ConfigManager::TextAssets ab) { levelsAB = std::move(ab); }
    void LoadStageAssets(ConfigManager::TextAssets ab) { stagesAB = std::move(ab); }

private:
    ConfigManager::TextAssets levelsAB;
    ConfigManager::TextAssets stagesAB;
    std::string currentLevelLoadSource;
};

inline UserData& Player() { return LocalDataManager::Instance().UserData; }

}  // namespace brisklane
