#pragma once

#include <limits>
#include <optional>
#include <string>

#include "board/BoardTypes.h"
#include "engine/core/ServiceInterface.h"
#include "game/BoostType.h"

namespace brisklane {

struct ExtraMovesConfig;
struct GenericRewardData;

struct WonLevel {
    int score = 0;
    int stars = 0;
    int coins = 0;
    int supplies = 0;
};

// The player's stored state, as far as a level reads or changes it. Without an implementation, levels use the built-in
// texts and cost nothing, as in tests and benchmarks.
class PlayerState : public engine::ServiceInterface<PlayerState> {
public:
    // The number of the level to play, in the main progression or in the league.
    virtual int CurrentLevel();
    virtual std::optional<std::string> GetLevelText(int level);
    // The level text that is part of the installed game. Used if the current text can't be played.
    virtual std::optional<std::string> GetPackagedLevelText(int level) { return GetLevelText(level); }
    // The highest level that the player has reached. It decides which tools are unlocked.
    virtual int HighestLevel() { return CurrentLevel(); }
    // If above 0, replaces the limit in the level's text.
    virtual int LevelMoves(int /*level*/) { return 0; }

    // Returns false if no life was taken.
    virtual bool TakeLife() { return false; }
    virtual void ReturnLife() {}
    virtual void OnLevelStarted(const std::string& /*difficulty*/) {}
    // Gives all rewards to the player, and moves on to the next level or stage.
    virtual void OnLevelWon(const WonLevel& /*won*/) {}

    virtual const GenericRewardData* LevelEndReward(LevelDifficulty /*difficulty*/) { return nullptr; }
    virtual const ExtraMovesConfig* ExtraMoves() { return nullptr; }
    // Decides at random whether the player can get extra moves for watching ads in this level.
    virtual bool RollForExtraMovesAds() { return false; }

    virtual int SkillPoints() { return 0; }
    virtual void SetSkillPoints(int /*points*/) {}
    // The upper limits of the skill levels, starting with the lowest level.
    virtual std::vector<int> SkillPointBands() { return {}; }
    virtual int MaxSkillPoints() { return std::numeric_limits<int>::max(); }
    virtual PlayerSkillLevel SkillLevel() { return PlayerSkillLevel::SL_3; }
    // The factor by which the level's difficulty multiplies the rewards.
    virtual int DifficultyMultiplier() { return 1; }
    virtual void UpdateLevelItemsDestroyed(int /*color*/, ItemsTypes /*type*/, int /*count*/) {}
    virtual void UpdateOnPowerupGenerated(ItemsTypes /*type*/, int /*count*/) {}
    // How many boosters of a kind the player has. Players who have never had any first get `atFirst` of them.
    virtual int BoosterCount(BoostType /*kind*/, int /*atFirst*/) { return 0; }
    virtual void SpendBooster(BoostType /*kind*/) {}
};

}  // namespace brisklane
