/*
 * Runs the screen between two tries and the booster buttons on it. When the screen is enabled and
 * a level is loaded, it resets the goals, lights the stars of the best result and creates a button
 * for each booster that may be chosen. The buttons keep no selection of their own: they change the
 * list of chosen boosters in MetaIngameDataBridge and take their look from it in each update.
 */
#include "playtest/MenuPlay.h"

#include "board/LevelManager.h"
#include "board/boosters/BoostProducts.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/interfaces/LevelScreens.h"
#include "board/interfaces/PlayerState.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "level_screens/IngameBasePopup.h"
#include "playtest/BoostInfo.h"
#include "playtest/PlaytestScreens.h"

namespace brisklane {

DESCRIBE_COMPONENT(PreBoost);
DESCRIBE_COMPONENT(MenuPlay);

// --- a booster

int PreBoost::Owned() const { return PlayerState::Get().BoosterCount(kind, BoostProducts::Of(kind).boostInitCount); }

// The booster config must know this booster, because its record is used directly. ShowBoosts
// leaves out the others before it calls this.
void PreBoost::Show(BoostType booster) {
    kind = booster;
    Object().name = boost::describe::enum_to_string(booster, "");
    icon->sprite = LoadedGameConfigurations::Instance().boosterConfig->Find(kind)->SpritePathPreGame;
}

void PreBoost::Update() {
    const bool chosen = MetaIngameDataBridge::Instance().PreGameBoosterContains(kind);
    count->text = Owned() > 0 ? std::to_string(Owned()) : "+";
    count->Object().SetActive(!chosen);
    tick->SetActive(chosen);
}

void PreBoost::OnPressed() {
    // With none left, a press leads to the shop and doesn't change the selection.
    if (Owned() <= 0) return LevelScreens::Get().SellBooster(kind, false);
    SoundBase::PlayPreLevelBoosterSelectSound();
    // When adding returns false, the booster is taken out instead, which makes the button a
    // toggle.
    if (!MetaIngameDataBridge::Instance().AddPreGameBooster(kind))
        MetaIngameDataBridge::Instance().RemovePreGameBooster(kind);
}

void PreBoost::OnInfo() { Object().NeedInParents<PlaytestScreens>().boostInfo->SetBoost(kind); }

// --- the screen

void MenuPlay::Enabled() {
    // Show nothing before the first try, because it starts at once.
    if (!Level().levelLoaded) return;
    LevelManager::OnMenuPlay();
    Level().goals->InitTargets();  // the last try has changed them
    for (const WeakRef<SceneObject>& shown : ground) shown->SetActive(Level().goals->TargetBlocks > 0);
    const int best = Level().score->GetCurrLevelStars();
    // With a best result of 2, stars 0 and 1 are shown and star 2 is hidden.
    for (int star = 0; star < std::ssize(stars); ++star) stars[star]->SetActive(star < best);
    ShowBoosts();
}

void MenuPlay::Update() {
    // Keep this order: the back key is claimed only if no popup is found, so an open popup can
    // still use it.
    if (Scenes::FindAll<IngameBasePopup>().empty() && PopupManager::ClaimBackKey()) World::RequestQuit();
}

void MenuPlay::ShowBoosts() {
    while (boosts->ChildCount() > 0) boosts->Child(0).Destroy();
    for (const BoostType kind : Level().LC.boostsAvailable) {
        const BoosterData* known = LoadedGameConfigurations::Instance().boosterConfig->Find(kind);
        // At a highest level of 7, a booster with UnlockLevel 7 is shown and one with 8 is left
        // out.
        if (!known || IsInGameBoostType(kind) || known->UnlockLevel > PlayerState::Get().HighestLevel()) continue;
        if (const WeakRef<SceneObject> made = boost.Create(boosts.Get())) made->Need<PreBoost>().Show(kind);
    }
    boostsTitle->SetActive(boosts->ChildCount() > 0);
}

void MenuPlay::Play() { Level().RestartLevel(); }
void MenuPlay::Help() { LevelScreens::Get().ShowHelp({}); }

}  // namespace brisklane
