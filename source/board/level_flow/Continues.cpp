#include "board/level_flow/Continues.h"

#include "board/LevelManager.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/neighbours/LevelCharacter.h"
#include "board/neighbours/PlayerState.h"
#include "engine/draw/Label.h"
#include "game/config/records/RewardsData.h"

namespace brisklane {

namespace {

// In seconds.
constexpr double extraMovesDelay = 0.2;
constexpr double extraMovesTextTime = 1;

}  // namespace

void Continues::Reset() {
    nCurrLevelFails = nRetryAttempt = nRetryCoinsSpent = nRetryAdwatch = 0;
    ShouldShowExtraMovesAds = PlayerState::Get().DrawExtraMovesAds();
}

const ContinueConfigNew* Continues::GetContinueConfing(int tier) const {
    const ExtraMovesConfig* offers = PlayerState::Get().ExtraMoves();
    if (!offers || offers->ContinueConfigList.empty()) return nullptr;
    return &offers->ContinueConfigList[std::clamp<int>(tier, 0, offers->ContinueConfigList.size() - 1)];
}
const ContinueConfigNew* Continues::GetContinueConfingNew() const { return GetContinueConfing(nCurrLevelFails - 1); }

int Continues::GetContinueConfingAdNumber() const {
    int number = 1;
    const ExtraMovesConfig* offers = PlayerState::Get().ExtraMoves();
    if (!offers) return number;
    const int tiers = std::min<int>(nCurrLevelFails, offers->ContinueConfigList.size());
    for (int tier = 0; tier < tiers - 1; ++tier) number += offers->ContinueConfigList[tier].AdCount;
    return number;
}

void Continues::Continue(const SoldContinue& sold) {
    const bool timed = level.LC.limitType == LIMIT::TIME;
    ++nRetryAttempt;
    nRetryCoinsSpent += sold.CoinsSpent;
    nRetryAdwatch += sold.AdsWatched;
    if (!timed) nAdditionalMoves += sold.ExtraMoves;
    extraMovesWithAd = sold.WithAd;
    level.StartRoutine(ContinueWithExtraMoves(timed ? sold.ExtraSecs : sold.ExtraMoves));
}

Routine Continues::ContinueWithExtraMoves(int gain) {
    if (PlayerState::Exists()) {
        co_await Seconds(extraMovesDelay);
        if (level.extraMoveTxt) {
            level.extraMoveTxt->Object().SetActive(true);
            level.extraMoveTxt->text = fmt::format("+{}{}", gain, level.LC.limitType == LIMIT::TIME ? "s" : "");
        }
        co_await Seconds(extraMovesTextTime);
    }
    level.Limit += gain;
    LevelCharacter::Get().SetState(CharacterState::Idle);
    level.placedBoosts->SetContinueBoosts();
    level.SetGameStatus(GameState::Playing);
}

}  // namespace brisklane
