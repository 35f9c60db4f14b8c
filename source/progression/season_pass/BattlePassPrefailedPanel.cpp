#include "progression/season_pass/BattlePassPrefailedPanel.h"

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(BattlePassContinue);
DESCRIBE_COMPONENT(BattlePassPrefailedPanel);

std::string PassContinueText() {
    const BattlePassConfigData& config = BattlePassManager::Instance().ConfigData();
    const LevelManager* level = LevelManager::Instance().Get();
    const bool timed = level && level->LC.limitType == LIMIT::TIME;
    return "+" + std::to_string(timed ? config.ExtraTime : config.ExtraMoves);
}

void BattlePassContinue::Wake() { Purchases::Get().Delivered.Add(this, &BattlePassContinue::NoteDelivery); }

void BattlePassContinue::NoteDelivery(const PurchaseOutcome&) {
    if (!BattlePassManager::Instance().IsPremiumPassActivated()) return;
    Purchases::Get().Delivered.Remove(this, &BattlePassContinue::NoteDelivery);
    auto* panel = Scenes::FindFirst<BattlePassPrefailedPanel>();
    if (Scenes::FindFirst<BattlePassActivatePopup>()) {
        Object().Destroy();  // the popup thanks, and hands it over
    } else if (panel) {
        BattlePassActivatedPopup::Open([self = Ref(this)](int, int) {
            if (self) self->StartRoutine(self->HandOver());
            return true;
        });
        panel->Object().Destroy();
    } else {
        StartRoutine(HandOver());
    }
}

Routine BattlePassContinue::HandOver() {
    const Wait taken = Until([this] {
        const BattlePassConfigData& config = BattlePassManager::Instance().ConfigData();
        return bought(config.ExtraMoves, config.ExtraTime);
    });
    co_await taken;
    Object().Destroy();
}

void BattlePassPrefailedPanel::Start() {
    moveCountText->text = PassContinueText();
    auto* toCome = Scenes::FindFirst<BattlePassContinue>();
    if (!toCome) toCome = &SceneObject::Create("SeasonPass").Add<BattlePassContinue>();  // goes with the level's scene
    toCome->bought = bought;
}

void BattlePassPrefailedPanel::ActivateDelegate() {
    BattlePassManager& pass = BattlePassManager::Instance();
    if (pass.IsBattlePassActive() && !pass.IsPremiumPassActivated())
        BattlePassActivatePopup::OpenInLevel(Object(), bought);
    else
        Object().Destroy();  // nothing is for sale any more
}

}  // namespace brisklane
