#pragma once

#include <map>

#include "engine/core/Geometry.h"
#include "game/BoostType.h"

namespace brisklane {

class LevelManager;
class Square;

// The tools that the player aims at the board during a level.
class Boosters {
public:
    explicit Boosters(LevelManager& level) : level(level) {}

    // For a new board: nothing is aimed.
    void InitBoosts();

    // --- the aimed tool; None while there is none
    BoostType ActivatedBoost() const { return activatedBoost; }
    // None says that the tool has begun its work, which spends it.
    void SetActivatedBoost(BoostType kind) { activatedBoost = kind; }
    // Puts it back unspent.
    void UnCheckBoost() { activatedBoost = BoostType::None; }
    // The buttons of the other tools.
    void UnLockBoosts() {}

    // A press on the board. False: no tool takes it, and it begins an ordinary drag.
    bool TakesPress(Square& pressed, engine::Vec2 worldPoint);
    // A tool's effect plays over the board.
    bool bIsActive = false;

    // --- counts of use: in this attempt, and in all attempts of this scene
    std::map<BoostType, int> nBoostUsed;
    std::map<BoostType, int> boostersUsedList;
    std::map<BoostType, int> infiniteBoostersUsedList;

private:
    bool CanActOn(const Square& square) const;
    // Starts the tool's effect on a cell. It locks the input and starts the cascade when it ends.
    void ActivateBooster(Square& /*square*/) {}

    LevelManager& level;
    BoostType activatedBoost = BoostType::None;
};

}  // namespace brisklane
