#include "progression/season_pass/BattlePassPrefailedPanel.h"

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(BattlePassPrefailedPanel);

std::string PassContinueText() {
    const BattlePassConfigData& config = BattlePassManager::Instance().ConfigData();
    const LevelManager* level = LevelManager::Instance().Get();
    const bool timed = level && level->LC.limitType == LIMIT::TIME;
    return "+" + std::to_string(timed ? config.ExtraTime : config.ExtraMoves);
}

void BattlePassPrefailedPanel::Start() {
    moveCountText->text = PassContinueText();
    WhenPassComes(*this, [this] {
        BattlePassActivatedPopup::Open(bought);
        Object().Destroy();
    });
}

void BattlePassPrefailedPanel::ActivateDelegate() {
    BattlePassManager& pass = BattlePassManager::Instance();
    if (pass.IsBattlePassActive() && !pass.IsPremiumPassActivated())
        BattlePassActivatePopup::OpenInLevel(Object(), bought);
    else
        Object().Destroy();  // nothing is for sale any more
}

}  // namespace brisklane
