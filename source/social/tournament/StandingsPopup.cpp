/*
 * Fills a standings dialog whose subclass loads the data and ends the contest. The subclass calls
 * `ShowLoading`, then `Show`, which keeps the standings for the later steps. `ClaimReward` and
 * `OnClose` share one flag, so that only the first of them gets to `Finish`.
 */
#include "social/tournament/StandingsPopup.h"

#include "game/dialogs/TextFeedbackManager.h"
#include "social/tournament/TournamentMemberPanel.h"

namespace brisklane {

namespace {

// The number of rows above the player's own when the list opens.
constexpr int rowsAbove = 2;

void SetActive(const std::vector<WeakRef<SceneObject>>& parts, bool on) {
    for (const WeakRef<SceneObject>& part : parts) part->SetActive(on);
}

}  // namespace

// `isRunning` is true by default, so the popup can also be closed while it loads. `Leave` calls
// the base method directly, and so isn't held back here.
void StandingsPopup::ClosePopup(bool playSound) {
    if (shown.isRunning) BasePopup::ClosePopup(playSound);
}

void StandingsPopup::ShowLoading() {
    loadingObj->SetActive(true);
    SetActive(whileRunning, false);
    SetActive(whenOver, false);
}

// With three rewards, rank 3 gives `rewards[2]`, while ranks 0 and 4 give `nullptr`. The pointer
// leads into `shown`.
const GenericRewardData* StandingsPopup::RewardOf(int rank) const {
    return rank >= 1 && rank <= std::ssize(shown.rewards) ? &shown.rewards[static_cast<std::size_t>(rank - 1)]
                                                          : nullptr;
}

void StandingsPopup::Show(Standings standings) {
    shown = std::move(standings);
    loadingObj->SetActive(false);
    SetActive(whileRunning, shown.isRunning);
    SetActive(whenOver, !shown.isRunning);
    crossBtn->SetActive(shown.isRunning);
    rankTxt->text = std::to_string(shown.rank);
    if (shown.isRunning) {
        timer->AddListner([self = WeakRef(this)] {
            if (self) self->Leave();
        });
        timer->SetUTCTime(shown.end);
    } else {
        ShowEnd();
    }
    // Rank 10 is at index 9, so the list opens at index 7, with ranks 8 and 9 above the player.
    // Ranks 0 to 3 open at the top.
    list->Begin(
        leaguePlayerPanel, static_cast<int>(shown.players.size()),
        [this](SceneObject& row, int index) {
            const PlayerEntryData& player = shown.players[static_cast<std::size_t>(index)];
            row.Need<TournamentMemberPanel>().FillDetail(player, RewardOf(player.Rank));
        },
        std::max(0, shown.rank - 1 - rowsAbove));
}

void StandingsPopup::ShowEnd() {
    const GenericRewardData* prize = RewardOf(shown.rank);
    ShowPrize(*reward, prize, "x{0}");
    claimButton->SetActive(prize);
    closeButton->SetActive(!prize);
}

void StandingsPopup::ClaimReward() {
    if (std::exchange(isFinishing, true)) return;
    loadingObj->SetActive(true);
    Finish(RewardOf(shown.rank), shown.rank, [self = WeakRef(this)](bool ended) {
        if (!self) return;
        if (ended) return self->CloseWhenCovered();
        TextFeedbackManager::ShowToast(self->failMessage);
        self->Leave();
    });
}

void StandingsPopup::OnClose() {
    if (std::exchange(isFinishing, true)) return;
    Leave();
    Finish(nullptr, shown.rank, [](bool) {});
}

}  // namespace brisklane
