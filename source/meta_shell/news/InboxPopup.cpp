/*
 * Drives the inbox, with its news list and gifted lives, and the icon whose badge counts what
 * waits there. Opening activates the object, and Enabled then chooses between the online and
 * offline panels and fills the first. Closing plays a clip before the object is deactivated. The
 * badge counts come from the news and lives managers each time, so nothing here has to be told
 * when a gift is collected.
 */
#include "meta_shell/news/InboxPopup.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/config/TeamsUnlocked.h"
#include "game/lives/LivesManager.h"
#include "game/sound/SoundBase.h"
#include "game/timers/SecondsTimer.h"
#include "game/utilities/Utility.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/news/NewsItemPanel.h"
#include "meta_shell/news/NewsManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(InboxPopup);
DESCRIBE_COMPONENT(InboxIcon);

namespace {

// Before the lives manager exists, and for a negative count, this is 0. ClaimableLives relies on
// that for a valid clamp range.
int GiftedLives() { return LivesManager::Instance() ? std::max(0, Lives().InventoryLivesCount) : 0; }

// Gifts wait while the player has all lives, or unlimited ones.
int ClaimableLives() {
    const LivesManager* lives = LivesManager::Instance().Get();
    if (!lives || lives->IsInfiniteActive()) return 0;
    // Only as many lives as fit are claimable. With a maximum of 5, 3 lives left and 4 gifts, the
    // result is 2; with 1 gift it is 1. Having more than the maximum gives 0.
    return std::clamp(LivesManager::MaxLives() - lives->LivesCount(), 0, GiftedLives());
}

void ShowCount(SceneObject& badge, int count) {
    badge.SetActive(count > 0);
    badge.NeedInChildren<Label>(true).text = std::to_string(count);
}

}  // namespace

// An article counts once, however many rewards its gift has, while lives count singly.
int InboxPopup::WaitingCount() { return NewsManager::Instance().NewsItemCountWithRewardToCollect() + ClaimableLives(); }

void InboxPopup::Enabled() {
    Utility::AddScreensInQueue("InboxPopup");
    // Held until Disabled, and also while the offline panel is shown.
    cover.emplace();
    const bool isOnline = Utility::CheckInternet();
    basePanel->SetActive(isOnline);
    noInternetPanel->SetActive(!isOnline);
    // Offline, the lists and counts aren't refreshed. Update also leaves them alone, since
    // `basePanel` is inactive.
    if (!isOnline) return;
    UpdateLivesIndicator();
    UpdateNewsIndicator();
    UpdateNewsPanel();
}

void InboxPopup::Disabled() { cover.reset(); }

void InboxPopup::Update() {
    if (PopupManager::ClaimBackKey())
        Close();
    else if (basePanel->IsActive())
        UpdateNewsIndicator();  // the player may have collected a gift
}

void InboxPopup::Close() {
    ClipPlayer& player = Object().Need<ClipPlayer>();
    // A repeated call during the animation must not restart the clip and its sound.
    if (player.IsPlaying("close")) return;
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    player.Play("close");
    // The object has to stay active until the clip has ended, or the animation would not be seen.
    CallLater(player.Length("close"), [this] { Object().SetActive(false); });
}

// --- lives

void InboxPopup::UpdateLivesIndicator() {
    ShowCount(*lifeCountIndicator, GiftedLives());
    noLivesText->SetActive(GiftedLives() <= 0);
    claimLivesBttn->SetActive(GiftedLives() > 0);
}

void InboxPopup::CheckForFreeLivesButton(bool isOn) {
    livesPanel->SetActive(isOn);
    const LivesManager* lives = LivesManager::Instance().Get();
    // Asking the team for lives is offered only while no gifted ones are left in the inventory.
    freeLivesBttn->SetActive(isOn && AreTeamsUnlocked() && (!lives || lives->LivesInventoryList().empty()));
}

void InboxPopup::GetFreeLivesDelegate() {
    Close();
    MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
}

void InboxPopup::ClaimLivesDelegate() {
    Close();
    MainUI::Instance()->OnAddLivesBtn();
}

// --- news

void InboxPopup::UpdateNewsIndicator() {
    ShowCount(*newsCountIndicator, NewsManager::Instance().NewsItemCountWithRewardToCollect());
}

void InboxPopup::ToggleNewsDelegate(bool isOn) {
    newsPanel->SetActive(isOn);
    if (isOn) UpdateNewsPanel();
}

void InboxPopup::UpdateNewsPanel() {
    std::vector<const NewsTopic*> topics;
    for (const NewsTopic& topic : NewsManager::Instance().TopicList) topics.push_back(&topic);
    // Newest first. Only pointers are sorted, so the manager's own list keeps its order, and
    // articles of the same time stay in that order.
    std::ranges::stable_sort(topics, std::greater(), [](const NewsTopic* topic) { return topic->CreatedOn.at; });
    for (const NewsTopic* topic : topics) {
        // For an unknown topic, this adds an empty reference, which is filled below. A panel that
        // was destroyed also reads as empty and is made again. Of articles with the same id, only
        // the first in the sorted order gets a panel.
        WeakRef<NewsItemPanel>& panel = newsItems[topic->TopicID];
        if (panel) {
            // An existing panel keeps its contents; only its age changes.
            panel->UpdatePanel();
        } else if (const WeakRef<SceneObject> made = newsItemPanelPrefab.Create(newsListContents.Get())) {
            panel = made->Get<NewsItemPanel>();
            panel->FillDetail(*topic);
        }
    }
    noNewsText->SetActive(newsListContents->ChildCount() == 0);
}

// --- the icon

void InboxIcon::Wake() {
    // Update the icon every second, because gifts can arrive and be collected at any time.
    SecondsTimer::Init();
    // The same method serves as the first update and as the handler of each tick, so the badge is
    // right before the first second has passed.
    SecondsTimer::Instance()->SecondUpdate.Add(this, &InboxIcon::Init);
    Init();
}

void InboxIcon::Init() { ShowCount(*badge, InboxPopup::WaitingCount()); }

void InboxIcon::OnTapped() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    InboxPopup::Instance()->Open();
}

}  // namespace brisklane
