#include "social/feed/TeamChestIcon.h"

#include "engine/scene/Describe.h"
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

std::optional<ClanChestEventInfo>& Chest() { return ClanChestEventManager::Instance().EventInfo; }

bool IsUnlocked() { return Player().CurrentMatchThreeLevel >= Miscellaneous().ClanConfigsData.ClanChestUnlockLevel; }

void OpenChest() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PopupManager::Open(eGamePopups::CLAN_CHEST_EVENT_POPUP);
}

}  // namespace

void TeamChestIcon::Initialize() {
    Chest().reset();
    Object().SetActive(false);
}

void TeamChestIcon::Init() {
    if (!IsUnlocked()) return;
    ClanChestEventManager::Instance().GetCurrentClanChestEventDetail();
    Show();
}

void TeamChestIcon::Show() {
    const bool isOpen = Chest() && Chest()->CanBeOpened();
    Object().SetActive(Chest() && !Chest()->HideIcon && (Chest()->IsEventRunning() || isOpen));
    badge->SetActive(isOpen);
    ShowTime();
}

void TeamChestIcon::ShowTime() {
    if (!Object().IsActive() || !Chest()) return;
    if (!Chest()->IsEventRunning()) {
        timer->timerTxt->text = LanguageManager::Instance().GetTextFromID("strFinished");
        return;
    }
    timer->AddListner([self = WeakRef(this)] {
        if (self) self->Show();
    });
    timer->SetTime(Chest()->TimeLeft);
}

void TeamChestIcon::ClanChestDelegate() {
    if (!BackendServiceManager::Instance().IsInternetReachable()) {
        SoundBase::PlayOneShot(&SoundBase::click);
        return TextFeedbackManager::ShowToast("strNoInternet");
    }
    const ClanInfo* team = TeamManager::Instance().MyClan();
    if (!team) {
        SoundBase::PlayOneShot(&SoundBase::popupOpen);
        return PopupManager::Open(eGamePopups::JOIN_CLAN_OPEN_CHEST_POPUP);
    }
    if (Chest() && !Chest()->EventId.empty()) OpenChest();
}

}  // namespace brisklane
