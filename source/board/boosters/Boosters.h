#pragma once

#include <map>
#include <set>

#include "game/BoostType.h"

namespace brisklane {

class LevelManager;
class Square;

// The tools that the player can aim at the board during a level. Knows which one is selected, and when it is used up.
class Boosters {
public:
    explicit Boosters(LevelManager& level) : level(level) {}

    void InitBoosts();

    // --- the selected tool, or None
    BoostType ActivatedBoost() const { return activatedBoost; }
    // Selects a tool. Pass None when the selected tool starts its work, because that uses it up.
    void SetActivatedBoost(BoostType kind);
    // Deselects the tool without using it up.
    void UnCheckBoost();
    // Allows the player to touch only the selected tool, and dims the rest of the screen.
    void LockBoosts() { locked = true; }
    void UnLockBoosts() { locked = false; }
    bool AreBoostsLocked() const { return locked || highlighted; }
    // Dims the rest of the screen, and prevents the player from touching any tool.
    void HighlightBoard() { highlighted = true; }
    void NormalView() { highlighted = false; }

    // Handles a press on the board. Returns false if no tool uses it, so that an ordinary drag starts.
    bool HandlePress(Square& square);

    // Tools that are free in this level, because a tutorial hands them out.
    std::set<BoostType> infinite;

    // --- how many boosters were used in this attempt. The lists also keep those of earlier attempts in this scene.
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
