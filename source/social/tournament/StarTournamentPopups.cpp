/*
 * Connects the two tournament popups with the manager and the icon. The intro popup is for a
 * running tournament that the player hasn't entered, and its button leads to a level. The
 * standings popup reloads the tournaments before it shows one. When it finishes, it ends the
 * tournament at the backend, grants the reward, clears the local data and lets the icon load what
 * comes next.
 */
#include "social/tournament/StarTournamentPopups.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "social/tournament/StarTournamentIcon.h"
#include "social/tournament/StarsTournamentManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(StarTournamentIntroPopup);
DESCRIBE_COMPONENT(StarTournamentPopup);

namespace {

void HideIcon() {
    if (StarTournamentIcon::Instance()) StarTournamentIcon::Instance()->Object().SetActive(false);
}

}  // namespace

void StarTournamentIntroPopup::Open() {
    // A function rather than a value, so that each call sees the current state. It turns false
    // once the player has entered.
    const auto isWanted = [] {
        const auto& current = Tournament().CurrentTournament();
        return current && !current->GroupData;
    };
    PopupManager::Open(eGamePopups::STAR_TOURNAMENT_INTRO_POPUP, {}, {.atHub = true, .isWanted = isWanted});
}

void StarTournamentIntroPopup::PlayDelegate() {
    // Set before the popup closes. The hub is looked up only when the call runs, because it may be
    // gone by then.
    CallAfterClosing([] {
        if (HomeScreen::Instance()) HomeScreen::Instance()->Play();
    });
    ClosePopup(true);
}

// --- the standings

void StarTournamentPopup::Open() { PopupManager::Open(eGamePopups::STAR_TOURNAMENT_POPUP); }

void StarTournamentPopup::InitData() {
    ShowLoading();
    StartRoutine(Load());
}

Routine StarTournamentPopup::Load() {
    AWAIT(Tournament().GetTournamentDetails());
    loadingObj->SetActive(false);
    // The finished tournament goes first, since its reward may still be unclaimed.
    if (const auto& old = Tournament().OldTournamentData())
        Show(*old, false);
    else if (const auto& current = Tournament().CurrentTournament(); current && current->GroupData)
        Show(*current, true);
    else
        Leave();  // the tournament was ended on another device
}

void StarTournamentPopup::Show(const StarTournamentData& tournament, bool isRunning) {
    if (StarTournamentIcon::Instance())
        StarTournamentIcon::Instance()->RankText->text = std::to_string(tournament.Rank);
    // Also protects the access to `GroupData` below, which is unset if the player didn't take
    // part.
    if (!tournament.GroupData || tournament.GroupData->Players.empty()) {
        HideIcon();
        return Leave();
    }
    StandingsPopup::Show(
        {isRunning, tournament.EndTime.at, tournament.GroupData->Players, tournament.Rewards, tournament.Rank});
}

void StarTournamentPopup::Finish(const GenericRewardData* prize, int, std::function<void(bool)> answered) {
    // Copies the reward, because `prize` points into the popup, which may be destroyed before the
    // reply. For the same reason, the callback doesn't capture `this`.
    const auto reward = prize ? std::optional(*prize) : std::nullopt;
    Tournament().EndTournament([reward, answered = std::move(answered)](bool ended) {
        // Nothing is granted or cleared if the call fails, so the player can claim the reward
        // later.
        if (ended && reward) {
            GenericRewardPopup::Open({.reward = GrantReward(*reward),
                                      .title = LanguageManager::Instance().GetTextFromID("strCongratulations")},
                                     {.forceOpen = true});
            CustomAnalyticsEvent::LogFreeItemAnalytics(*reward, "star_tournament_reward", 0);
        }
        if (ended) {
            HideIcon();
            // Must come before `Init`, or it could discard the tournament that `Init` loads.
            Tournament().ClearTorunamentData();
            // The next tournament has already started.
            if (StarTournamentIcon::Instance()) StarTournamentIcon::Instance()->Init();
        }
        // Needed after a failure, too: `ClaimReward` has turned on the loading sign and waits for
        // this call.
        answered(ended);
    });
}

}  // namespace brisklane
