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

// What a level has brought, once it is won.
struct WonLevel {
    int score = 0;
    int stars = 0;
    int coins = 0;
    int supplies = 0;
};

// What a level reads from and writes to the player's stored state. While there is none, the built-in levels are played
// for nothing: so they are measured and tested.
class PlayerState : public engine::ServiceInterface<PlayerState> {
public:
    // The level to play, of the main progression or of the league.
    virtual int CurrentLevel();
    virtual std::optional<std::string> GetLevelText(int level);
    // The text as the game was built: played where the other can't be read.
    virtual std::optional<std::string> GetPackagedLevelText(int level) { return GetLevelText(level); }
    // How far the player has come; decides which tools are unlocked.
    virtual int HighestLevel() { return CurrentLevel(); }
    // Above 0: replaces the limit of the level text.
    virtual int LevelMoves(int /*level*/) { return 0; }

    // Takes the life that a level costs; false when none was taken.
    virtual bool TakeLife() { return false; }
    virtual void ReturnLife() {}
    virtual void OnLevelStarted(const std::string& /*difficulty*/) {}
    // Gives all of it to the player, who moves on to the next level or stage.
    virtual void OnLevelWon(const WonLevel& /*won*/) {}

    // What a won level pays; nullptr for nothing.
    virtual const GenericRewardData* LevelEndReward(LevelDifficulty /*difficulty*/) { return nullptr; }
    virtual const ExtraMovesConfig* ExtraMoves() { return nullptr; }
    // Draws whether extra moves may be paid with adverts in this level.
    virtual bool DrawExtraMovesAds() { return false; }

    virtual int SkillPoints() { return 0; }
    virtual void SetSkillPoints(int /*points*/) {}
    // The upper bounds of the skill levels, the lowest level first.
    virtual std::vector<int> SkillPointBands() { return {}; }
    virtual int MostSkillPoints() { return std::numeric_limits<int>::max(); }
    virtual PlayerSkillLevel SkillLevel() { return PlayerSkillLevel::SL_3; }
    // The rewards' factor for the level's difficulty.
    virtual int DifficultyMultiplier() { return 1; }
    virtual void UpdateLevelItemsDestroyed(int /*color*/, ItemsTypes /*type*/, int /*count*/) {}
    virtual void UpdateOnPowerupGenerated(ItemsTypes /*type*/, int /*count*/) {}
    // How many boosters of a kind the player owns. Who never had any is given `atFirst`.
    virtual int BoosterCount(BoostType /*kind*/, int /*atFirst*/) { return 0; }
    // Takes one of these boosters from the player.
    virtual void SpendBooster(BoostType /*kind*/) {}
};

}  // namespace brisklane
