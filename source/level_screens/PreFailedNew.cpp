/*
 * Shows the goals that are left and the offer to continue when a level's moves or time have run
 * out. Start fills the popup from the running level. From there, Continue pays and resumes the
 * level, while ClosePopup reports the loss and opens the retry popup.
 */
#include "level_screens/PreFailedNew.h"

#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/level_flow/Continues.h"
#include "board/level_flow/LevelReports.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/records/RewardsData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/GoalList.h"
#include "level_screens/LevelRetryPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(PreFailedNew);

void PreFailedNew::Open() { PopupManager::Open(eGamePopups::PREFAILED_INGAME); }

void PreFailedNew::Start() {
    LevelManager* level = LevelManager::Instance().Get();
    if (!level) return;
    goalsPanel->Show(level->goals->GetTargets(), GoalList::Numbers::Left);
    const bool timed = level->LC.limitType == LIMIT::TIME;
    title->SetStringId(timed ? "strOutOfTime" : "strOutOfMoves");
    // Null means that there is nothing to offer. The button is then hidden, and giving up is what
    // remains.
    const ContinueConfigNew* offer = level->continues->GetContinueConfingNew();
    continueBtn->Object().SetActive(offer);
    if (!offer) return;
    // For 5 moves, this gives "+5" and the translated word for moves.
    amount->text = fmt::format("+{} {}", timed ? offer->ExtraSecWithCoins : offer->ExtraMovesWithCoins,
                               LanguageManager::Instance().GetTextFromID(timed ? "strTime" : "strMoves"));
    continuePanel->text = std::to_string(offer->CoinsCost);
}

void PreFailedNew::Continue() {
    Continues& continues = *LevelManager::Instance()->continues;
    // A copy, so the values hold whatever Continue does to the current offer.
    const ContinueConfigNew offer = *continues.GetContinueConfingNew();
    // Without the coins the shop opens, and the offer stays.
    if (!LocalDataManager::Instance().UserData.AddCoins(-offer.CoinsCost, false, true))
        return PopupManager::Open(eGamePopups::SHOP_INGAME, {}, {.forceOpen = true});

    // A second tap while the popup closes must not pay again.
    continueBtn->interactable = false;
    continues.Continue(
        {.ExtraMoves = offer.ExtraMovesWithCoins, .ExtraSecs = offer.ExtraSecWithCoins, .CoinsSpent = offer.CoinsCost});
    // The base version on purpose: this class's own ClosePopup would log a loss and open the retry
    // popup.
    BasePopup::ClosePopup(true);
}

void PreFailedNew::ClosePopup(bool playSound) {
    LevelManager::Instance()->reports->LogLose();
    MetaIngameDataBridge.ClearItemsCollectionData();
    LevelRetryPopup::Open();
    BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
