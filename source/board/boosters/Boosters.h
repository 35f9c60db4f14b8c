#pragma once

#include <map>
#include <set>

#include "game/BoostType.h"

namespace brisklane {

class LevelManager;
class Square;

// The tools that the player aims at the board during a level: which one is taken up, and when it is spent.
class Boosters {
public:
    explicit Boosters(LevelManager& level) : level(level) {}

    // For a new board: nothing is aimed.
    void InitBoosts();

    // --- the aimed tool; None while there is none
    BoostType ActivatedBoost() const { return activatedBoost; }
    // None says that the tool has begun its work, which spends it.
    void SetActivatedBoost(BoostType kind);
    // Puts it back unspent.
    void UnCheckBoost();
    // Only the aimed tool can be touched, and the rest of the screen steps back.
    void LockBoosts() { locked = true; }
    void UnLockBoosts() { locked = false; }
    bool AreBoostsLocked() const { return locked || highlighted; }
    // The rest of the screen steps back, and no tool can be touched: the player only looks at the board.
    void HighlightBoard() { highlighted = true; }
    void NormalView() { highlighted = false; }

    // A press on the board. False: no tool takes it, and it begins an ordinary drag.
    bool TakesPress(Square& square);

    // Tools that cost nothing in this level, because a lesson hands them out.
    std::set<BoostType> infinite;

    // --- counts of use: in this attempt, and in all attempts of this scene
    std::map<BoostType, int> nBoostUsed;
    std::map<BoostType, int> boostersUsedList;
    std::map<BoostType, int> infiniteBoostersUsedList;

private:
    bool CanActOn(const Square& square) const;

    LevelManager& level;
    BoostType activatedBoost = BoostType::None;
    bool locked = false;
    bool highlighted = false;
};

}  // namespace brisklane
