/*
 * Adds purchased moves or seconds to a level and lets a lost level go on. If an answer is awaited
 * after a loss, `Continue` starts a coroutine that shows the gain, adds it and resumes play;
 * otherwise it adds the gain at once. Either way, `Count` records the purchase once and picks the
 * amount that fits the level's kind of limit.
 */
#include "board/level_flow/Continues.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/PlayerState.h"
#include "board/panel/LevelPanel.h"
#include "engine/motion/Tween.h"
#include "game/config/records/RewardsData.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// In seconds.
constexpr double extraMovesDelay = 0.2;
constexpr float extraMovesTextTime = 1;
// The last part of `extraMovesTextTime`, in which the text flies into the counter.
constexpr float extraMovesFlight = 0.3f;
constexpr GameState statesOfPlay[] = {GameState::Playing, GameState::Pause, GameState::RegenLevel};

void Continues::Reset() {
    nCurrLevelFails = nRetryAttempt = nRetryCoinsSpent = nRetryAdwatch = 0;
    isAwaited = false;
    ShouldShowExtraMovesAds = PlayerState::Get().RollForExtraMovesAds();
}

const ContinueConfigNew* Continues::GetContinueConfing(int tier) const {
    const ExtraMovesConfig* offers = PlayerState::Get().ExtraMoves();
    if (!offers || offers->ContinueConfigList.empty()) return nullptr;
    // With three offers, tier -1 gives the first, tier 1 the second and tier 7 the last. An empty
    // list has to be ruled out first, because the upper bound would be -1.
    return &offers->ContinueConfigList[std::clamp<int>(tier, 0, offers->ContinueConfigList.size() - 1)];
}
const ContinueConfigNew* Continues::GetContinueConfingNew() const { return GetContinueConfing(nCurrLevelFails - 1); }

int Continues::Count(const ContinuePurchase& sold) {
    const bool timed = level.LC.limitType == LIMIT::TIME;
    ++nRetryAttempt;
    nRetryCoinsSpent += sold.CoinsSpent;
    nRetryAdwatch += sold.AdsWatched;
    // If a purchase has 5 moves and 30 seconds, a timed level gains 30 and this total doesn't
    // change.
    if (!timed) nAdditionalMoves += sold.ExtraMoves;
    return timed ? sold.ExtraSecs : sold.ExtraMoves;
}

bool Continues::Continue(const ContinuePurchase& sold) {
    if (isAwaited) {
        // Cleared at once, so that a second purchase takes the direct path below instead of
        // starting another coroutine.
        isAwaited = false;
        extraMovesWithAd = sold.WithAd;
        continuing = level.StartRoutine(ContinueWithExtraMoves(Count(sold)));
        LevelManager::OnContinue();
        return true;
    }
    // The coroutine sets the status to `Playing` only at its end, so its handle is what admits
    // purchases until then.
    if (!continuing.IsRunning() && !std::ranges::count(statesOfPlay, level.gameStatus())) return false;
    const int gain = Count(sold);
    ShowGain(gain);
    level.Limit += gain;
    return true;
}

void Continues::ShowGain(int gain) {
    SoundBase::PlayOneShot(&SoundBase::extraMoves);
    if (!level.extraMoveTxt || !level.panel) return;
    SceneObject& shown = level.extraMoveTxt->Object();
    const bool isFlying = shown.IsActiveSelf();
    // If +3 follows while +5 is still shown, the text becomes +8 and its flight isn't restarted.
    shownGain = isFlying ? shownGain + gain : gain;
    level.extraMoveTxt->text = fmt::format("+{}{}", shownGain, level.LC.limitType == LIMIT::TIME ? "s" : "");
    if (isFlying) return;
    shown.SetActive(true);
    // The text rests for 1 - 0.3 = 0.7 seconds and flies for 0.3, so it arrives about when
    // `ContinueWithExtraMoves` raises the limit. It then returns to its place, hidden, for the
    // next gain.
    Tween::MoveWorld(shown, level.panel->MovesPlace(), extraMovesFlight,
                     {.ease = Ease::InQuad,
                      .delay = extraMovesTextTime - extraMovesFlight,
                      .end = [shown = WeakRef(&shown), place = shown.Position()] {
                          shown->SetActive(false);
                          shown->SetPosition(place);
                      }});
}

Routine Continues::ContinueWithExtraMoves(int gain) {
    co_await Seconds(extraMovesDelay);
    LevelCharacter::Get().Interrupt(CharacterState::BonusReaction);
    ShowGain(gain);
    co_await Seconds(extraMovesTextTime);
    level.Limit += gain;
    LevelCharacter::Get().SetState(CharacterState::Idle);
    LevelCharacter::Get().SetPreviousState(CharacterState::Idle);
    if (const ContinueConfigNew* sold = GetContinueConfingNew())
        level.placedBoosts->SetContinueBoosts(extraMovesWithAd ? sold->BoostersWithAds : sold->BoostersWithCoins);
    level.SetGameStatus(GameState::Playing);
    // The last goal may have been reached after the loss.
    level.CheckWinLoseIfSettled();
}

}  // namespace brisklane
