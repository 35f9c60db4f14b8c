/*
 * Fills one row of the season pass with its number or star, its look and its two reward slots.
 * Show stores the popup and tier, and Change uses them again to move the row to a new current
 * tier.
 */
#include "progression/season_pass/BattlePassTierPanel.h"

#include "engine/scene/Describe.h"
#include "progression/season_pass/BattlePassPopup.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(BattlePassTierPanel);

void BattlePassTierPanel::Show(BattlePassPopup& popup, int shownTier, int currentTier) {
    screen = &popup;
    tier = shownTier;
    countText->text = std::to_string(tier);
    countText->Object().SetActive(tier > 0);
    starObj->SetActive(tier == 0);
    looks->Show(tier, currentTier);
    // Completion is strict: with current tier 2, the slots of tier 1 are completed and those of
    // tier 2 are not.
    for (const Ref<BattlePassSlot>& slot : {freeSlot, premiumSlot}) slot->Show(popup, tier, tier < currentTier);
}

void BattlePassTierPanel::Change(int currentTier) {
    looks->Change(tier, currentTier);
    // The slots are filled again, because completing a tier can make their rewards claimable.
    for (const Ref<BattlePassSlot>& slot : {freeSlot, premiumSlot}) slot->Show(*screen, tier, tier < currentTier);
}

void BattlePassTierPanel::TierNodeDelegate() { screen->Tell(Object(), "strBattlePassTooltip5"); }

}  // namespace brisklane
