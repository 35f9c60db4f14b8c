/*
 * Drives one tool button during a level. UpdateActive assigns the tool and must come first, since
 * the count isn't refreshed while the button is locked. Update then derives the look from the
 * level's Boosters in each frame, so selecting a tool elsewhere needs no message to the button. A
 * press selects the tool, puts it back or opens the shop, and count changes arrive through
 * BoosterCountUpdate.
 */
#include "level_screens/boosters/BoostIcon.h"

#include <boost/describe/enum_to_string.hpp>

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/boosters/BoostProducts.h"
#include "board/boosters/Boosters.h"
#include "board/interfaces/LevelScreens.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/interfaces/PlayerState.h"
#include "board/moves/MoveInput.h"
#include "board/objects/ItemGeneratorManager.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/config/records/BoostersList.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostIcon);

constexpr double addedAnimDelay = 0.3;
constexpr Color disabledColor{0.6f, 0.6f, 0.65f, 1};

void BoostIcon::Wake() { Player().BoosterCountUpdate.Add(this, &BoostIcon::UpdateCount); }

void BoostIcon::UpdateActive(const BoosterData& booster, int playerLevel) {
    // The unlock level itself counts: a tool for level 12 is usable at 12 and locked at 11.
    unlocked = playerLevel >= booster.UnlockLevel;
    type = booster.BoostType;
    buttonObj->Object().name = boost::describe::enum_to_string(type, "");
    boostIcon->sprite = booster.SpritePathInGame;
    unlockLevel->text = LanguageManager::Instance().GetFormattedText("strUnlockLevel", booster.UnlockLevel);
    boostIcon->Object().SetActive(unlocked);
    indicator->SetActive(unlocked);
    unlocksAt->SetActive(!unlocked);
    if (unlocked) ShowCount();
}

void BoostIcon::Update() {
    const LevelManager* level = LevelManager::Instance().Get();
    if (!level) return;
    const bool active = unlocked && level->boosters->ActivatedBoost() == type;
    // The selected tool stays pressable while boosts are locked, because a second press is how the
    // player puts it back.
    buttonObj->interactable =
        unlocked && (active || !level->boosters->AreBoostsLocked()) && LevelTutorial::Get().AllowsBooster(type);
    boostIcon->color = active || buttonObj->interactable ? Color{} : disabledColor;
    activeVFX->SetActive(active);
    putDown->SetActive(active);
    indicator->SetActive(unlocked && !active);
}

// Asks the level again at the moment of the press, beyond what Update stored in the button.
bool BoostIcon::CanBePressed() const {
    const LevelManager& level = *LevelManager::Instance();
    return level.activity->CanPlayerMove() && LevelTutorial::Get().AllowsBooster(type);
}

void BoostIcon::ActivateBoost() {
    if (!CanBePressed()) return;
    LevelManager& level = *LevelManager::Instance();
    // Comes before the checks of game state and count, so a selected tool can be put back
    // regardless of both.
    if (level.boosters->ActivatedBoost() == type) {
        SoundBase::PlayOneShot(&SoundBase::boostDeactivate);
        return level.boosters->UnCheckBoost();
    }
    if (level.gameStatus() != GameState::Playing) return;
    // With none left, the press leads to the shop and nothing gets selected.
    if (BoostCount() <= 0) return OpenBoostShop(false);
    level.boosters->SetActivatedBoost(type);
    SoundBase::PlayOneShot(&SoundBase::boostActivate);
    LevelTutorial::Get().OnBoosterActivated();
}

void BoostIcon::OnPlus() {
    if (buttonObj->interactable && CanBePressed() && LevelManager::Instance()->gameStatus() == GameState::Playing)
        OpenBoostShop(true);
}

void BoostIcon::OpenBoostShop(bool byPlus) {
    SoundBase::PlayOneShot(&SoundBase::click);
    LevelScreens::Get().SellBooster(type, byPlus);
}

void BoostIcon::SetToInitCount() {
    // Marked before ShowCount, which then shows the free label in place of a number. The mark
    // belongs to the level's Boosters, not to this button.
    LevelManager::Instance()->boosters->infinite.insert(type);
    // Fills up to the initial count and never takes any away: with an initial count of 3, a player
    // who has 1 gets 2, and one who has 5 gets none.
    if (const int missing = BoostProducts::Of(type).boostInitCount - BoostCount(); missing > 0)
        Player().AddBooster(type, missing);
    ShowCount();
}

bool BoostIcon::IsInfinite() const {
    return LevelManager::Instance() && LevelManager::Instance()->boosters->infinite.contains(type);
}

int BoostIcon::BoostCount() const {
    return PlayerState::Get().BoosterCount(type, BoostProducts::Of(type).boostInitCount);
}

void BoostIcon::UpdateCount(BoostType kind, bool added) {
    if (!unlocked) return;
    // The old number stays until the clip calls ChangeCountOnAnim, so it changes along with the
    // animation. Other changes show at once.
    if (added && kind == type)
        CallLater(addedAnimDelay, [this] { animation->Play("BoosterAddedAnim"); });
    else
        ShowCount();
}

void BoostIcon::ShowCount() {
    const int count = BoostCount();
    const bool infinite = IsInfinite();
    freeTxt->SetActive(infinite);
    indicator->Need<Image>().SetEnabled(!infinite);  // freeTxt has its own background
    // The plus sign and the number exclude each other, and a free tool shows neither.
    plus->SetActive(!infinite && count <= 0);
    boostCount->text = infinite || count <= 0 ? "" : std::to_string(count);
}

}  // namespace brisklane
