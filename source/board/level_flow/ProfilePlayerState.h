#pragma once

#include "board/interfaces/PlayerState.h"
#include "engine/scene/Component.h"

namespace brisklane {

// The level text that is part of the installed game, even if another one was published since.
std::optional<std::string> PackagedLevelText(int level, bool mainProgression);

// Gives a level access to the player's profile and lives, and to the loaded configuration. Belongs to the level's
// scene. Without a profile, the scene uses the defaults of `PlayerState`.
class ProfilePlayerState : public engine::Component, public PlayerState {
public:
    void Wake() override;

    int CurrentLevel() override;
    std::optional<std::string> GetLevelText(int level) override;
    std::optional<std::string> GetPackagedLevelText(int level) override;
    int HighestLevel() override;
    int LevelMoves(int level) override;
    bool TakeLife() override;
    void ReturnLife() override;
    void OnLevelStarted(const std::string& difficulty) override;
    void OnLevelWon(const WonLevel& won) override;
    const GenericRewardData* LevelEndReward(LevelDifficulty difficulty) override;
    const ExtraMovesConfig* ExtraMoves() override;
    bool RollForExtraMovesAds() override;
    int SkillPoints() override;
    void SetSkillPoints(int points) override;
    std::vector<int> SkillPointBands() override;
    int MaxSkillPoints() override;
    PlayerSkillLevel SkillLevel() override;
    int DifficultyMultiplier() override;
    void UpdateLevelItemsDestroyed(int color, ItemsTypes type, int count) override;
    void UpdateOnPowerupGenerated(ItemsTypes type, int count) override;
    int BoosterCount(BoostType kind, int atFirst) override;
    void SpendBooster(BoostType kind) override;
};
BOOST_DESCRIBE_STRUCT(ProfilePlayerState, (engine::Component), ())

}  // namespace brisklane
