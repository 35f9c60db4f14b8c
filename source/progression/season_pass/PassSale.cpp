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
    return fmt::format("+{}", timed ? config.ExtraTime : config.ExtraMoves);
}

void PassSale::Finish() {
    Sold();
    if (level && level->continues->isAwaited)
        OpenPassPopup(BATTLE_PASS_ACTIVATED_POPUP, {}, {.forceOpen = true});
    else if (LevelManager::Instance())
        GoOn();
    else if (BattlePassManager::Instance().Bundle())  // not yet there for what was paid before the start
        OpenPassPopup(BATTLE_PASS_ACTIVATED_POPUP, {}, {.atHub = true});
}

void PassSale::GoOn() {
    const Ref<LevelManager> offered = std::exchange(level, nullptr);
    const BattlePassConfigData& config = BattlePassManager::Instance().ConfigData();
    if (offered &&
        offered->continues->Continue({.ExtraMoves = config.ExtraMoves, .ExtraSecs = config.ExtraTime, .WithAd = true}))
        CustomAnalyticsEvent::LogItemBuyAnalytics(0, ItemMap{{"moves", config.ExtraMoves}}, "qzp");
}

}  // namespace brisklane
