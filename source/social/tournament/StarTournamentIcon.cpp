/*
 * Keeps the hub icon in step with the tournament manager. `Init` has the manager load the
 * tournaments, then `Show` displays the running one or passes to `Timeup` for a finished one. The
 * end of the countdown and a regained connection start `Init` again. An invitation needs both an
 * arrival by launch and a loaded tournament.
 */
#include "social/tournament/StarTournamentIcon.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/tournament/StarTournamentDataConfig.h"
#include "social/tournament/StarTournamentPopups.h"
#include "social/tournament/StarsTournamentManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(StarTournamentIcon);

namespace {

bool IsOnline() { return Account().IsInternetReachable(); }

}  // namespace

void StarTournamentIcon::Initialize() {
    Register();
    // Stays hidden until `Show` or `Timeup` has something to display.
    Object().SetActive(false);
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(WeakRef<WeakRefTarget>(this),
                                                                          [this](bool available) {
                                                                              if (available) Init();
                                                                          });
}

void StarTournamentIcon::Init() {
    const int unlockLevel = starTournamentConfig->UnlockLevel;
    if (Player().CurrentMatchThreeLevel < unlockLevel) return Object().SetActive(false);
    // The icon may be destroyed while the details load, hence the weak reference.
    Tournament().GetTournamentDetails().WhenDone([self = WeakRef(this)] {
        if (self) self->Show();
    });
}

void StarTournamentIcon::Show() {
    const auto& current = Tournament().CurrentTournament();
    // A finished tournament goes first, even if the next one is known. The current one also counts
    // as finished as soon as its end has passed.
    if (Tournament().OldTournamentData() || (current && IsOver(current->EndTime))) return Timeup();
    if (!current) return;
    Object().SetActive(true);
    RankText->text = current->GroupData ? std::to_string(current->Rank) : "";
    timer->Object().Parent()->SetActive(true);
    timer->AddListner([self = WeakRef(this)] {
        if (self) self->Init();  // load the final standings
    });
    timer->SetUTCTime(current->EndTime.at);
    Invite();
}

void StarTournamentIcon::Timeup() {
    const auto& over =
        Tournament().OldTournamentData() ? Tournament().OldTournamentData() : Tournament().CurrentTournament();
    // Rank 0 means that the player wasn't in the group. There is nothing to show or claim then, so
    // the tournament is forgotten.
    const bool tookPart = over && over->Rank > 0;
    Object().SetActive(tookPart);
    if (!tookPart) return Tournament().ClearTorunamentData();
    const bool isFinal = Tournament().HasResult();
    // A result that isn't final shows "strFinished" without a rank. A final one shows the rank,
    // and "strClaim" if there is a prize. With three rewards, rank 5 shows just "5", and the
    // timer's parent is hidden.
    const char* const state = !isFinal ? "strFinished" : over->HasPrize() ? "strClaim" : nullptr;
    RankText->text = isFinal ? std::to_string(over->Rank) : "";
    timer->Object().Parent()->SetActive(state);
    timer->timerTxt->text = state ? LanguageManager::Instance().GetTextFromID(state) : "";
}

// An arrival that isn't a launch also cancels an invitation that is still waiting.
bool StarTournamentIcon::OpenPending(const HomeArrival& arrival) {
    isInviting = arrival.isLaunch;
    Invite();
    return false;
}

// Called when the player arrives and when the tournament has been loaded, because either may happen last.
void StarTournamentIcon::Invite() {
    const auto& current = Tournament().CurrentTournament();
    // Leaves `isInviting` set if something is lacking, so that a later call can still invite.
    if (!isInviting || !current || current->GroupData || !IsOnline()) return;
    isInviting = false;
    StarTournamentIntroPopup::Open();
}

void StarTournamentIcon::OnTapped() {
    if (!IsOnline()) return TextFeedbackManager::ShowToast("strNoInternet");
    const auto& current = Tournament().CurrentTournament();
    if (current && !current->GroupData)
        StarTournamentIntroPopup::Open();
    else if (current || Tournament().OldTournamentData())
        StarTournamentPopup::Open();
    else
        TextFeedbackManager::ShowToast("strNoLBMsg");
}

}  // namespace brisklane
