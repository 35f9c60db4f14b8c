/*
 * Completes a sale of the premium pass. Finish first tells all offers to close, then either
 * continues the level at once or opens the popup with the thanks. The level stored at the offer
 * decides which gain is shown and which level receives it.
 */
#include "progression/season_pass/PassSale.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "board/LevelManager.h"
#include "board/level_flow/Continues.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PassPopups.h"

namespace brisklane {

using enum eGamePopups;

std::string PassSale::GainText() const {
    const BattlePassConfigData& config = BattlePassManager::Instance().ConfigData();
    const bool timed = level && level->LC.limitType == LIMIT::TIME;
    // Only a level with a time limit shows seconds. Without a level, the moves are shown.
    return fmt::format("+{}", timed ? config.ExtraTime : config.ExtraMoves);
}

bool PassSale::Finish() {
    Sold();
    // An awaited level gets the popup immediately. Otherwise, a level in progress continues
    // without a popup, and outside levels the popup is left for the hub.
    const bool isAwaited = level && level->continues->isAwaited;
    if (!isAwaited && LevelManager::Instance()) {
        ContinueLevel();
        return false;
    }
    // The bundle is missing until the game has started.
    if (!isAwaited && !BattlePassManager::Instance().Bundle()) return false;
    OpenPassPopup(BATTLE_PASS_ACTIVATED_POPUP, {}, {.forceOpen = isAwaited, .atHub = !isAwaited});
    return true;
}

void PassSale::ContinueLevel() {
    // Clears the level before using it, so a second call finds none and can't give the moves
    // twice.
    const WeakRef<LevelManager> offered = std::exchange(level, nullptr);
    const BattlePassConfigData& config = BattlePassManager::Instance().ConfigData();
    if (offered &&
        offered->continues->Continue({.ExtraMoves = config.ExtraMoves, .ExtraSecs = config.ExtraTime, .WithAd = true}))
        CustomAnalyticsEvent::LogItemBuyAnalytics(0, ItemMap{{"moves", config.ExtraMoves}}, "qzp");
}

}  // namespace brisklane
