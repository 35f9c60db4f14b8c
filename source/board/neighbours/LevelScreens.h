#pragma once

#include "engine/core/Neighbour.h"
#include "game/GamePopups.h"

namespace brisklane {

// The screens and popups around the board.
class LevelScreens : public engine::Neighbour<LevelScreens> {
public:
    // What the popup shows it reads from the level: the report of its end, say.
    virtual void OpenPopup(eGamePopups /*popup*/) {}
    virtual bool IsPopupOpenedOrOpening() { return false; }
    // The pointer is over something of the interface, which then gets the press.
    virtual bool HasPointer() { return false; }

    // The rating prompt; asked every so many levels by the screens themselves.
    virtual void ShowRate(int /*levelsPlayed*/) {}
    virtual void ShowMenuPlay() {}
    // Grants and shows what a won level pays.
    virtual void ShowLevelReward() {}
    // Coins of a level that is played without a player's state.
    virtual void AddGems(int /*count*/) {}
};

}  // namespace brisklane
