/*
 * Shows the league on the home screen, either as an entrance or as the season that the player
 * takes part in. Both views ask for the league's details and update themselves when the answer
 * arrives. If the answer contradicts the view, the home screen switches to the other one as soon
 * as no popup is in the way. The end of a countdown and a returning connection make the home
 * screen check the league again. Callbacks hold the area weakly, because an answer can arrive
 * after it is gone.
 */
#include "meta_shell/home/LeagueArea.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"
#include "game/timers/CountDownTimer.h"
#include "game/utilities/Utility.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"

namespace brisklane {

DESCRIBE_COMPONENT(LeagueArea);

namespace {

// Rounds down to whole minutes, so 90 seconds become 1.
float Minutes(Ticks time) { return static_cast<float>(std::chrono::floor<std::chrono::minutes>(time).count()); }

void UpdateLeague() {
    if (HomeScreen::Instance()) HomeScreen::Instance()->CheckIsLeagueActive();
}

void CountDown(CountDownTimer& timer, UtcTime end) {
    // A season that is over, or has less than a second left, starts no countdown and so causes no
    // further check by the listener.
    if (end - Clock::UtcNow() < std::chrono::seconds(1)) return;
    timer.AddListner(UpdateLeague);
    timer.SetUTCTime(end);
}

}  // namespace

void LeagueArea::Start() {
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(WeakRef<WeakRefTarget>(this),
                                                                          [](bool available) {
                                                                              if (available) UpdateLeague();
                                                                          });
}

// Clears the parts of both views, so that either can start from here. The plate of the entrance
// timer and the play button are left to the methods that show the views.
void LeagueArea::Hide() {
    for (const auto& part : {enterLeagueBtn, leagueRankBtn, leagueBar, leagueEndText, claimLeagueBtn})
        part->SetActive(false);
}

void LeagueArea::ShowEntrance() {
    Hide();
    enterLeagueBtn->SetActive(true);
    // The plate stays hidden until a season is known; UpdateLeagueTimer then shows it together
    // with the time.
    enterTimerPlate->SetActive(false);
    LeagueSeasons::Get().GetLeagueDetails().WhenDone([self = WeakRef(this)] {
        if (!self) return;
        // The player must have entered the league on another device.
        if (League::Get().IsActive())
            return PopupManager::WhenFree(*self, [] { HomeScreen::Instance()->UpdateStartLeagueUI(); });
        self->UpdateLeagueTimer();
    });
}

void LeagueArea::ShowSeason() {
    Hide();
    leagueRankBtn->SetActive(true);
    LeagueSeasons::Get().GetLeagueDetails().WhenDone([self = WeakRef(this)] {
        if (!self) return;
        // The player's league has ended on another device, or because the clock was wrong.
        if (!League::Get().IsActive())
            return PopupManager::WhenFree(*self, [] { HomeScreen::Instance()->UpdateEndLeagueUI(); });
        self->UpdateLeagueRank();
        self->ShowParts();
    });
    // Shows what is known already without waiting for the answer, which repeats this with newer
    // data.
    ShowParts();
}

void LeagueArea::ShowParts() {
    const bool isRunning = LeagueSeasons::Get().Current().has_value();
    const auto finished = LeagueSeasons::Get().Finished();
    // A running season takes precedence, even if an earlier one is still waiting to be claimed.
    const bool isOver = !isRunning && finished;
    // Without any season, only the rank button from ShowSeason remains, and the play button keeps
    // its state.
    if (!isRunning && !isOver) return;
    leagueBar->SetActive(isRunning);
    leagueEndText->SetActive(isOver);
    claimLeagueBtn->SetActive(isOver);
    // Reading the finished season is allowed here because isOver implies that there is one.
    // Without a reward, the button only offers to continue.
    if (isOver) claimLeagueTxt->SetStringId(finished->HasReward ? "strClaim" : "strContinue");
    HomeScreen::Instance()->playBtn->SetActive(isRunning);
    UpdateLeagueTimer();
}

// Serves both views: a player in the league gets the bar and its countdown, others get the timer
// at the entrance. Without a running season, both stay as they are.
void LeagueArea::UpdateLeagueTimer() {
    const auto season = LeagueSeasons::Get().Current();
    if (!season) return;
    if (League::Get().IsActive()) {
        // The bar shows the time left and so runs empty. A season of 7 days has a range of 10080
        // minutes, and with one day left the value is 1440.
        leagueTimer->SetRange(0, Minutes(season->EndTime - season->StartTime));
        leagueTimer->SetValue(Minutes(season->EndTime - Clock::UtcNow()));
        CountDown(*leagueTimerText, season->EndTime);
    } else {
        enterTimerPlate->SetActive(true);
        CountDown(*enterTimer, season->EndTime);
    }
}

void LeagueArea::AppPaused(bool paused) {
    // Sets the bar and the countdown by the clock again, since time has passed during the pause.
    if (!paused) UpdateLeagueTimer();
}

void LeagueArea::UpdateLeagueRank() {
    auto season = LeagueSeasons::Get().Current();
    if (!season) season = LeagueSeasons::Get().Finished();
    // A rank of 0 or less means that there is none to show, so the text is emptied.
    rankText->text = season && season->Rank > 0 ? std::to_string(season->Rank) : "";
}

// --- buttons

void LeagueArea::OnEnterLeague() {
    if (!Utility::CheckInternet()) return TextFeedbackManager::ShowToast("strNoInternet");
    // A known season needs no request, so the popup opens at once.
    if (LeagueSeasons::Get().Current()) return ShowEnterLeaguePopup();
    // Kept apart from the area, as either can disappear before the answer comes.
    const WeakRef<SceneObject> wait = MainUI::Instance()->LoadingPanel;
    wait->SetActive(true);
    LeagueSeasons::Get().GetLeagueDetails().WhenDone([self = WeakRef(this), wait] {
        // Comes before the check of the area: if the area is gone, the loading panel must still be
        // hidden, or it would stay on the screen.
        if (wait) wait->SetActive(false);
        if (!self) return;
        self->UpdateLeagueTimer();
        // Asks again because the answer may have brought a season. If there is still none, the
        // player gets a message instead of the popup.
        if (LeagueSeasons::Get().Current())
            self->ShowEnterLeaguePopup();
        else
            TextFeedbackManager::ShowToast("strNoLBMsg");
    });
}

void LeagueArea::ShowEnterLeaguePopup() {
    LeagueSeasons::Get().OpenIntro([] { HomeScreen::OpenLeagueStage(); });
}

void LeagueArea::OnLeagueRankDelegate() {
    if (!Utility::CheckInternet()) return TextFeedbackManager::ShowToast("strNoInternet");
    LeagueSeasons::Get().OpenTable();
}

void LeagueArea::OnLeagueClaimDelegate() {
    // Claiming happens by way of the league's table, and needs a connection as well as a finished
    // season. If either is missing, the message asks the player to connect.
    if (Utility::CheckInternet() && LeagueSeasons::Get().Finished())
        OnLeagueRankDelegate();
    else
        ShowOfflineMessage();
}

void LeagueArea::ShowOfflineMessage() {
    OneActionButtonPopup::Open({"strSuperstarLeagueCap", "strConnectAndClaim", "strClose"});
}

}  // namespace brisklane
