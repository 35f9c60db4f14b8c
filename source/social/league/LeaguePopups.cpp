/*
 * Enters the player into the league, shows the standings, and ends a finished league to grant its
 * reward. The popups leave requests and league data to the league manager and then update the home
 * screen if it exists. A request can outlast the popup that started it, so code that runs after a
 * reply must not rely on the popup.
 */
#include "social/league/LeaguePopups.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/timers/CountDownTimer.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/home/LeagueArea.h"
#include "social/league/LeagueManager.h"
#include "social/league/LeagueRewardPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(LeagueIntroPopup);
DESCRIBE_COMPONENT(LeaguePopup);

namespace {

void SetHomeWaiting(bool waiting) {
    if (MainUI::Instance()) MainUI::Instance()->LoadingPanel->SetActive(waiting);
}

}  // namespace

// --- entering the league

void LeagueIntroPopup::Open(std::function<void()> entered) {
    PopupManager::Open(eGamePopups::LEAGUE_INTRO_POPUP, {std::move(entered)});
}

void LeagueIntroPopup::InitData() {
    entered = Argument<std::function<void()>>();
    timer->Object().Parent()->SetActive(TheLeague().CurrentLeague().has_value());
    // Without a running league there is no end to count down to, so the timer stays hidden and
    // unset.
    if (!TheLeague().CurrentLeague()) return;
    timer->AddListner([this] { Timeup(); });
    timer->SetUTCTime(TheLeague().CurrentLeague()->EndTime.at);
}

void LeagueIntroPopup::EnterDelegate() {
    SetHomeWaiting(true);
    enterBtn->interactable = false;
    Enter(this);
}

// Static, with a weak reference, because the popup may close during the request, for example when
// the league's time is up.
Task<> LeagueIntroPopup::Enter(WeakRef<LeagueIntroPopup> popup) {
    // With `false`, the post is sent even without stars. That is what enters the player.
    const bool accepted = AWAIT(TheLeague().PostScore(0, false));
    // Hide the panel before the test of the popup below. If the popup is gone, the method ends
    // there, and the panel would stay visible.
    SetHomeWaiting(false);
    if (accepted && HomeScreen::Instance()) HomeScreen::Instance()->UpdateStartLeagueUI();
    if (!popup) co_return;
    if (!accepted) TextFeedbackManager::ShowToast("strNoLBMsg");
    if (accepted && popup->entered) popup->entered();
    popup->enterBtn->interactable = true;
    popup->ClosePopup(true);
}

// --- the standings

void LeaguePopup::Open() {
    const auto& finished = TheLeague().OldLeague();
    PopupManager::Open(eGamePopups::LEAGUE_POPUP,
                       finished && !TheLeague().CurrentLeague() ? PopupData{*finished} : PopupData());
}

void LeaguePopup::InitData() {
    if (!additionalData.empty()) {
        const auto finished = Argument<LeagueData>();
        // Show reads GroupData without a test, so a finished league whose standings aren't loaded
        // yet has to go through Load.
        if (finished.GroupData) return Show(finished, false);
    }
    ShowLoading();
    StartRoutine(Load());
}

Routine LeaguePopup::Load() {
    // Show this result, because the home screen may already have loaded the league again, without its standings.
    const std::optional<LeagueData> league = AWAIT(TheLeague().GetLeagueScore());
    if (!league) {
        TextFeedbackManager::ShowToast("strNoLBMsg");
        co_return Leave();
    }
    Show(*league, !TheLeague().OldLeague());
}

void LeaguePopup::Show(const LeagueData& league, bool isRunning) {
    StandingsPopup::Show({isRunning, league.EndTime.at, league.GroupData->Players, league.Rewards, league.Rank});
    if (HomeScreen::Instance()) HomeScreen::Instance()->league->UpdateLeagueRank();
}

void LeaguePopup::OnInfoDelegate() { PopupManager::Open(eGamePopups::LEAGUE_CORE_LOOP, {}, {.forceOpen = true}); }

void LeaguePopup::Finish(const GenericRewardData* prize, int rank, std::function<void(bool)> answered) {
    // The callback runs after the request, when the popup and the prize it points to may be gone.
    // It therefore holds a copy and doesn't use `this`.
    const auto reward = prize ? std::optional(*prize) : std::nullopt;
    TheLeague().EndLeague([reward, rank, answered = std::move(answered)](bool ended) {
        // If the backend hasn't ended the league, nothing is cleared or granted here, and
        // `answered` receives false.
        if (ended) TheLeague().ClearLeagueData();
        if (ended && reward) {
            if (rank == 1) {
                // Count the trophy before posting, so that the post can include it.
                Player().LeagueTrophiesCount.Add(1);
                Leaderboard::Get().PostScore();  // the ranking shows the cup
            }
            // GrantReward runs before the popup opens, so the player has the reward even if the
            // game is closed while the popup is visible.
            LeagueRewardPopup::Open(GrantReward(*reward), rank);
            CustomAnalyticsEvent::LogFreeItemAnalytics(*reward, "league_reward", 0);
        }
        // Update the home screen after the league's data has been cleared, or it would still find
        // the old league.
        if (ended && HomeScreen::Instance()) HomeScreen::Instance()->UpdateEndLeagueUI();
        answered(ended);
    });
}

}  // namespace brisklane
