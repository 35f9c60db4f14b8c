/*
 * Fills in the offer to continue and carries out the player's choice. Enabled takes the gain and
 * the price from the continue config. Continue spends the gems and continues the level, while
 * closing the popup ends it; both hand that last step to HidePopup.
 */
#include "playtest/PreFailed.h"

#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/level_flow/Continues.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/records/RewardsData.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/out_of_moves/ContinuePanel.h"
#include "playtest/InitScript.h"

namespace brisklane {

DESCRIBE_COMPONENT(PreFailed);

void PreFailed::Enabled() {
    IngameBasePopup::Enabled();
    goals->text = Level().goals->GetTargetsDescription();
    const bool timed = Level().LC.limitType == LIMIT::TIME;
    const ContinueConfigNew& offer = *Level().continues->GetContinueConfingNew();
    title->SetStringId(timed ? "strOutOfTime" : "strOutOfMoves");
    // The same flag selects the title, the amount and the way the panel shows it, so these three
    // must stay together.
    gain->Show(timed ? offer.ExtraSecWithCoins : offer.ExtraMovesWithCoins, timed, offer.BoostersWithCoins);
    std::vector<Label*> counts;
    gain->boosterRow->CollectInChildren(counts);
    for (Label* count : counts) count->text = "+" + count->text;
    price->text = NumberText(offer.CoinsCost);
}

void PreFailed::Continue() {
    const ContinueConfigNew& offer = *Level().continues->GetContinueConfingNew();
    InitScript& player = *InitScript::Instance();
    // If this returns false, nothing is spent and the offer stays open.
    if (!player.RequireGems(offer.CoinsCost)) return;
    player.SpendGems(offer.CoinsCost);
    // Capture a copy of the offer, so that the function doesn't depend on the config record when
    // it runs.
    HidePopup([offer] {
        Level().continues->Continue({.ExtraMoves = offer.ExtraMovesWithCoins, .ExtraSecs = offer.ExtraSecWithCoins});
    });
}

void PreFailed::OnPopupClose() {
    HidePopup([] { Level().SetGameStatus(GameState::GameOver); });
}

}  // namespace brisklane
