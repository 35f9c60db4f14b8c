#pragma once

#include <string>

#include "engine/core/ServiceInterface.h"
#include "game/BoostType.h"

namespace brisklane {

// The screens and popups around the board.
class LevelScreens : public engine::ServiceInterface<LevelScreens> {
public:
    virtual bool IsPopupOpenedOrOpening() { return false; }

    virtual void ShowPauseMenu() {}
    // The explanation that the level's text asks for.
    virtual void ShowHelp(const std::string& /*prefabName*/) {}
    // The limit is used up: the player may buy a continue.
    virtual void OfferContinue() {}
    // The level was left.
    virtual void OfferRetry() {}
    // Offers more of a tool that is used up. `byPlus`: the player tapped the plus sign, not the tool.
    virtual void SellBooster(BoostType /*kind*/, bool /*byPlus*/) {}
    // What a won level has paid.
    virtual void ShowLevelReward() {}
    // The rating prompt; asked every so many levels by the screens themselves.
    virtual void ShowRate(int /*levelsPlayed*/) {}
};

}  // namespace brisklane
