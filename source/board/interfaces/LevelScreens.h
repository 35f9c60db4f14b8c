#pragma once

#include <string>

#include "engine/core/ServiceInterface.h"
#include "game/BoostType.h"

namespace brisklane {

class LevelScreens : public engine::ServiceInterface<LevelScreens> {
public:
    virtual bool IsPopupOpenedOrOpening() { return false; }

    virtual void ShowPauseMenu() {}
    virtual void ShowHelp(const std::string& /*prefabName*/) {}
    virtual void OfferContinue() {}
    virtual void OfferRetry() {}
    // Offers to buy more of a tool that has run out. `byPlus` is true if the player tapped the plus sign, not the tool.
    virtual void SellBooster(BoostType /*kind*/, bool /*byPlus*/) {}
    virtual void ShowLevelReward() {}
    // Asks the player for a rating. Implementations decide after how many levels.
    virtual void ShowRate(int /*levelsPlayed*/) {}
};

}  // namespace brisklane
