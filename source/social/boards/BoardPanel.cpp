/*
 * Fills the boards for players and teams through the shared `Show`, and adds the player's own
 * place below the rows of a player board.
 */
#include "social/boards/BoardPanel.h"

#include "engine/scene/Describe.h"
#include "progression/season_pass/BattlePassManager.h"
#include "social/boards/ClanLBRankPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LBWorldPanel);
DESCRIBE_COMPONENT(LBCountryPanel);
DESCRIBE_COMPONENT(ClanLBPanel);

void PlayersPanel::UpdateLB() {
    const PlayerBoard& board = Players();
    const bool hasRows = Show<LBRankPanel>(board);
    selfRankObj->Object().SetActive(hasRows && board.OwnPlace);
    if (!hasRows || !board.OwnPlace) return;
    BattlePassManager& pass = BattlePassManager::Instance();
    // A copy, so that the pass id is added to this one row and not to the data of the board.
    LeaderboardUserData own = *board.OwnPlace;
    if (pass.IsBattlePassActive() && pass.IsPremiumPassActivated()) own.BattlePassId = pass.EventId();
    selfRankObj->UpdateWithData(own);
}

void ClanLBPanel::UpdateLB() { Show<ClanLBRankPanel>(LeaderboardManager::Instance().Teams); }

}  // namespace brisklane
