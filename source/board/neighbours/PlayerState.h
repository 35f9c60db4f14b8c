#pragma once

#include <limits>
#include <optional>
#include <string>

#include "board/BoardTypes.h"
#include "engine/core/Neighbour.h"
#include "game/BoostType.h"

namespace brisklane {

struct ExtraMovesConfig;
struct GenericRewardData;

// What a level reads from and writes to the player's stored state. While there is none, a level scene runs on its own:
// no life is taken and the level comes from the built-in texts.
class PlayerState : public engine::Neighbour<PlayerState> {
public:
    // The level to play, of the main progression or of the league.
    virtual int CurrentLevel() { return 1; }
    virtual std::optional<std::string> GetLevelText(int /*level*/) { return {}; }
    // Above 0: replaces the limit of the level text.
    virtual int LevelMoves(int /*level*/) { return 0; }

    // Takes the life that a level costs; false when none was taken.
    virtual bool TakeLife() { return false; }
    virtual void ReturnLife() {}
    virtual void OnLevelStarted(const std::string& /*difficulty*/) {}
    // Moves the player on to the next level or stage.
    virtual void OnLevelWon() {}

    // What a won level pays; nullptr for nothing.
    virtual const GenericRewardData* LevelEndReward(LevelDifficulty /*difficulty*/) { return nullptr; }
    virtual const ExtraMovesConfig* ExtraMoves() { return nullptr; }
    // Draws whether extra moves may be paid with adverts in this level.
    virtual bool DrawExtraMovesAds() { return false; }

    virtual int SkillPoints() { return 0; }
    virtual void SetSkillPoints(int /*points*/) {}
    virtual int MostSkillPoints() { return std::numeric_limits<int>::max(); }
    virtual PlayerSkillLevel SkillLevel() { return PlayerSkillLevel::SL_3; }
    // The rewards' factor for the level's difficulty.
    virtual int DifficultyMultiplier() { return 1; }
    virtual void UpdateLevelItemsDestroyed(int /*color*/, ItemsTypes /*type*/, int /*count*/) {}
    virtual void UpdateOnPowerupGenerated(ItemsTypes /*type*/, int /*count*/) {}
    // Takes one from those that the player owns.
    virtual void SpendBooster(BoostType /*kind*/) {}
};

}  // namespace brisklane
