#pragma once

#include <optional>
#include <string>

#include "engine/core/Singleton.h"
#include "game/config/ConfigManager.h"
#include "game/config/records/TutorialScripts.h"
#include "game/profile/UserData.h"

namespace brisklane {

// The way to the player's state, and to the texts of levels: from the downloaded bundles when there are any, else those
// that the game ships with.
class LocalDataManager : public engine::Singleton<LocalDataManager> {
public:
    // Reads the player's state from the profile store; again whenever that has taken over another profile.
    void Init();

    // Puts a new player into one of the three groups that tests of the game compare, for good.
    void SettleUserSegment();

    brisklane::UserData UserData;
    bool SkipFtue = false;

    // None when there is no such level.
    std::optional<std::string> GetLevelTextAsset(int levelId, bool mainProgression);
    // Where the last level text came from: "AB_v" and the bundle's version, or "local".
    const std::string& CurrentLevelLoadSource() const { return currentLevelLoadSource; }
    std::optional<APFTUEScriptData> GetAPFTUEScript() const;
    // The folder of the levels that the preference "LevelSet" chooses; none for an unknown choice.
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
