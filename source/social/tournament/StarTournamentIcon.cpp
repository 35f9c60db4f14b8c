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

StarsTournamentManager& Manager() { return StarsTournamentManager::Instance(); }
bool IsOnline() { return BackendServiceManager::Instance().IsInternetReachable(); }
std::string RankOf(const StarTournamentData& tournament) {
    return tournament.GroupData ? std::to_string(tournament.Rank) : "";
}

}  // namespace

void StarTournamentIcon::Initialize() {
    Register();
    Object().SetActive(false);
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(WeakRef<WeakRefTarget>(this),
                                                                          [this](bool available) {
                                                                              if (available) Init();
                                                                          });
}

void StarTournamentIcon::Init() {
    const int unlockLevel = starTournamentConfig->UnlockLevel;
    if (Player().CurrentMatchThreeLevel < unlockLevel) return Object().SetActive(false);
    Manager().GetTournamentDetails([self = WeakRef(this)] {
        if (self) self->Show();
    });
}

void StarTournamentIcon::Show() {
    const auto& old = Manager().OldTournamentData();
    const auto& current = Manager().CurrentTournament();
    timer->Object().Parent()->SetActive(true);
    if (old && old->GroupData) {
        RankText->text = IsOnline() ? RankOf(*old) : "";
        Object().SetActive(true);
        return Timeup();
    }
    if (!current) return;
    RankText->text = RankOf(*current);
    Object().SetActive(true);
    if (current->EndTime.at - Clock::UtcNow() < std::chrono::seconds(1)) return Timeup();
    timer->AddListner([self = WeakRef(this), takesPart = current->GroupData.has_value()] {
        if (self) takesPart ? self->Init() : self->Timeup();  // load the final standings first
    });
    timer->SetUTCTime(current->EndTime.at);
    Invite();
}

void StarTournamentIcon::Timeup() {
    const auto& over = Manager().OldTournamentData() ? Manager().OldTournamentData() : Manager().CurrentTournament();
    std::string& state = timer->timerTxt->text;
    state.clear();
    if (!over) {
        state = LanguageManager::Instance().GetTextFromID("strFinished");
        endStarTournament = true;
    } else if (over->Rank == 0) {
        Object().SetActive(false);
        Manager().ClearTorunamentData();
        Init();                // the next tournament has already started
    } else if (!IsOnline()) {  // the rank may be out of date
        state = LanguageManager::Instance().GetTextFromID("strFinished");
    } else if (over->Rank <= std::ssize(over->Rewards)) {
        state = LanguageManager::Instance().GetTextFromID("strClaim");
    } else {
        timer->Object().Parent()->SetActive(false);
        // There is no prize to claim, so begin the next tournament.
        if (Manager().HasResult() && std::exchange(ending, over->TournamentId) != over->TournamentId) End();
    }
}

bool StarTournamentIcon::OpenPending(const HomeArrival& arrival) {
    isInviting = arrival.isLaunch;
    Invite();
    return false;
}

// Called when the player arrives and when the tournament has been loaded, because either may happen last.
void StarTournamentIcon::Invite() {
    const auto& current = Manager().CurrentTournament();
    if (!isInviting || !current || current->GroupData || !IsOnline()) return;
    isInviting = false;
    StarTournamentIntroPopup::Open();
}

void StarTournamentIcon::OnTapped() {
    if (!IsOnline()) return TextFeedbackManager::ShowToast("strNoInternet");
    const auto& current = Manager().CurrentTournament();
    if (current && !current->GroupData)
        StarTournamentIntroPopup::Open();
    else if (current || Manager().OldTournamentData())
        StarTournamentPopup::Open();
    else
        TextFeedbackManager::ShowToast("strNoLBMsg");
}

void StarTournamentIcon::EndUnknown() {
    if (endStarTournament) End();
}

void StarTournamentIcon::End() {
    Manager().EndTournament([self = WeakRef(this)](bool ended) {
        if (ended) Manager().ClearTorunamentData();
        if (!self) return;
        if (!ended) return self->ending.reset();
        self->endStarTournament = false;
        self->Init();
    });
}

}  // namespace brisklane
