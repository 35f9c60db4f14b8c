/*
 * Shows the team chest's progress and time on an icon and decides what a tap on it does. Show
 * takes the chest from Next, which may be last week's, and draws it or hides the icon; ShowTime
 * then counts down the current week from EventInfo. When the time is up, the time is drawn again
 * and the team is loaded after a short wait. Both chests come from the shared TheTeamChest, whose
 * EventInfo is cleared by Initialize.
 */
#include "social/feed/TeamChestIcon.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(TeamChestIcon);

namespace {

constexpr double settlingTime = 10;  // seconds until the server has started the next week

bool IsUnlocked() { return Player().CurrentMatchThreeLevel >= TeamRules().ClanChestUnlockLevel; }

std::string Text(const char* id) { return LanguageManager::Instance().GetTextFromID(id); }

// Returns `nullptr` while the progress matters.
const char* StateOf(const ClanChestEventInfo& chest) {
    // The order matters: a chest that can be opened is named as full even if it has no team ID.
    if (chest.CanBeOpened()) return "strChestFull";
    if (chest.IsRewardCollected()) return "strChestOpened";
    return chest.ClanId.empty() ? "strJoinClan" : nullptr;
}

void OpenChest() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PopupManager::Open(eGamePopups::CLAN_CHEST_EVENT_POPUP);
}

}  // namespace

void TeamChestIcon::Initialize() {
    TheTeamChest().EventInfo.reset();
    Object().SetActive(false);
}

void TeamChestIcon::Init() {
    if (!IsUnlocked()) return;
    TheTeamChest().GetCurrentClanChestEventDetail();
    Show();
}

void TeamChestIcon::Show() {
    ClanChestEventInfo* chest = IsUnlocked() ? TheTeamChest().Next() : nullptr;
    const bool isOpen = chest && chest->CanBeOpened();
    // Without a chest the icon is switched off, so the code after the return below can rely on
    // chest being set.
    Object().SetActive(chest && !chest->HideIcon && (isOpen || chest->IsEventRunning() || chest->IsFailureNew()));
    filling->SetActive(!isOpen);
    full->SetActive(isOpen);
    if (!Object().IsActiveSelf()) return;
    const char* state = StateOf(*chest);
    stateText->text = state ? Text(state) : "";
    bar->SetActive(!state && chest->TargetStars > 0);  // without a connection, the stars are unknown
    progress->SetRange(0, static_cast<float>(chest->TargetStars));
    progress->SetValue(static_cast<float>(chest->CurrentStars));
    progressText->text = chest->ProgressText();
    ShowTime();
}

void TeamChestIcon::ShowTime() {
    std::optional<ClanChestEventInfo>& current = TheTeamChest().EventInfo;
    if (!Object().IsActive() || !current) return;
    // Last week's chest can be opened until this week ends.
    const bool isRunning = current->IsEventRunning();
    // The listener holds a weak reference, since the timer may call it after the icon is gone.
    timer->AddListner([self = WeakRef(this)] {
        if (self) self->Timeup();
    });
    const bool isMissed = TheTeamChest().Next()->IsFailureNew();
    // For a missed chest, the finished text stands in for the countdown, but the timer still runs
    // to the end of the current week. If no event is running, it gets 0 seconds.
    timer->SetUTCTime(Clock::UtcNow() + std::chrono::seconds(isRunning ? current->TimeLeft : 0),
                      [isMissed](std::string time) { return isMissed ? Text("strFinished") : time; });
    if (!isRunning) timer->timerTxt->text = Text("strFinished");
}

void TeamChestIcon::Timeup() {
    ShowTime();
    StartRoutine(LoadNextWeek());
}

Routine TeamChestIcon::LoadNextWeek() {
    co_await Seconds(settlingTime);
    Teams().GetMyTeam();
}

void TeamChestIcon::ClanChestDelegate() {
    ClanChestEventInfo* chest = TheTeamChest().Next();
    // A chest that can be opened or a failure that is still new needs no team, so a player who has
    // left one still gets to the chest popup.
    const bool isWaiting = chest && (chest->CanBeOpened() || chest->IsFailureNew());  // perhaps from a former team
    const bool needsTeam = !isWaiting && !Teams().MyClan();
    if (!Account().IsInternetReachable() || (needsTeam && Teams().IsMember())) {  // the team couldn't be loaded
        SoundBase::PlayOneShot(&SoundBase::click);
        return TextFeedbackManager::ShowToast("strNoInternet");
    }
    if (needsTeam) {
        SoundBase::PlayOneShot(&SoundBase::popupOpen);
        return PopupManager::Open(eGamePopups::JOIN_CLAN_OPEN_CHEST_POPUP);
    }
    // Without an event ID, the tap does nothing.
    if (chest && !chest->EventId.empty()) OpenChest();
}

}  // namespace brisklane
