/*
 * Fills and runs a popup that sells a full set of lives, offers one for an ad and lists lives
 * given by teammates. InitData takes the argument from Open and starts fetching the team; Start
 * then shows one of three states: infinite, full or missing lives. When lives are missing, it also
 * sets up the ad offer and subscribes UpdateUI to the lives timer. The team's answer arrives later
 * through UpdateLivesPanel, so both paths end in FitFrame, which computes the height from the
 * parts that are visible at that moment.
 */
#include "level_screens/LivesRefillPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/TeamsUnlocked.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/NumberText.h"
#include "game/utilities/Utility.h"
#include "level_screens/OpenCoinShop.h"
#include "level_screens/lives/LifeInventoryItemPanel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LivesRefillPopup);

namespace {

// Heights of the frame's parts, in canvas units.
constexpr float heartHeight = 510;
// Also used for the panels that ask for lives or invite the player to join a team.
constexpr float giftsHeight = 310;
constexpr float hintHeight = 130;  // a text about the team, without a button
constexpr float buttonsHeight = 280;

}  // namespace

// InitData reads `fromRetry` back as a bool, so the argument list here and the read there must
// change together.
void LivesRefillPopup::Open(PopupOptions options, bool fromRetry) {
    PopupManager::Open(eGamePopups::LIVES_REFILL, {fromRetry}, options);
}

void LivesRefillPopup::InitData() {
    openFromRetryLevel = Argument<bool>();
    refillValue->text =
        LanguageManager::Instance().GetFormattedText("strCoinValue", NumberText(Miscellaneous().MaxLivesCost));
    // Both team panels stay hidden until the fetch is done. Offline they stay hidden for good, and
    // FitFrame adds no height for them.
    askLivesPanel->SetActive(false);
    joinClanPanel->SetActive(false);
    if (!Utility::CheckInternet()) return;
    // The popup may be gone when the answer arrives, hence the weak reference.
    Team::Get().Fetch().WhenDone([self = WeakRef(this)] {
        if (self) self->UpdateLivesPanel();
    });
}

// Infinite lives win over full ones, so exactly one of the three panels is visible.
void LivesRefillPopup::Start() {
    const bool infinite = Lives().IsInfiniteActive();
    const bool full = !infinite && Lives().IsLivesFull();
    const bool missing = !infinite && !full;
    infiniteLifePanel->SetActive(infinite);
    fullLifePanel->SetActive(full);
    nextLifePanel->SetActive(missing);
    bottomInfo->SetActive(missing);
    bottomButton->SetActive(missing);
    AdsButton->SetActive(false);
    // Must follow the SetActive calls, because the height depends on whether the bottom button is
    // active.
    FitFrame();
    if (!missing) return;
    // Comes before CheckForTimers, whose call of UpdateUI already refreshes the offer.
    OfferLife();
    Lives().LivesUIUpdate.Add(this, &LivesRefillPopup::UpdateUI);
    Lives().CheckForTimers();  // calls UpdateUI at once
}

// The hint is tested first, because its panel would also count as a mates part. Missing lives with
// gifts give 510 + 310 + 280 = 1100, with the hint 510 + 130 + 280 = 920, and full lives without a
// team part just 510.
void LivesRefillPopup::FitFrame() {
    const bool hasHint = askLivesPanel->IsActiveSelf() && !askLivesBtn->IsActiveSelf();
    const bool hasMates = !gifts.empty() || askLivesPanel->IsActiveSelf() || joinClanPanel->IsActiveSelf();
    const float matesHeight = hasHint ? hintHeight : hasMates ? giftsHeight : 0;
    AnchoredRect place = baseRect->GetRect();
    place.size.y = heartHeight + matesHeight + (bottomButton->IsActiveSelf() ? buttonsHeight : 0);
    baseRect->SetRect(place);
}

void LivesRefillPopup::UpdateUI() {
    const std::string& left = Lives().LivesTimeLeft();
    // If the time is empty but the lives aren't full, the timer keeps its last text.
    const bool full = left.empty() && Lives().IsLivesFull();
    life.Refresh();
    nextLifeCaption->SetActive(!full);
    if (full)
        LiveTimer->text = LanguageManager::Instance().GetTextFromID("strFull");
    else if (!left.empty())
        LiveTimer->text = left;
    LiveCount->text = std::to_string(Lives().LivesCount());
}

// Lives can fill up while the popup is open, so this checks again before it takes coins.
void LivesRefillPopup::OnRefill() {
    if (Lives().IsLivesFull()) {
        ClosePopup(true);
        return TextFeedbackManager::ShowToast("strFullLife");
    }
    const int cost = Miscellaneous().MaxLivesCost;
    // Counted before the refill, as it would be 0 afterwards. With a maximum of 5 and 2 lives
    // left, 3 are reported.
    const int missing = LivesManager::MaxLives() - Lives().LivesCount();
    UserData& user = Player();
    if (user.CoinsCount < cost) return OpenCoinShop(*this);
    Lives().LivesUIUpdate.Remove(this, &LivesRefillPopup::UpdateUI);  // keep the buttons in place while closing
    {
        // Lives and coins change within one transaction, which ends before the sound, the report
        // and the closing.
        const SaveTransaction purchase;
        Lives().CompleteLives();
        user.AddCoins(-cost, false, true);
    }
    SoundBase::PlayOneShot(&SoundBase::cash);
    CustomAnalyticsEvent::LogItemBuyAnalytics(cost, GenericRewardData(), "livesrefillpopup", missing);
    ClosePopup(true);
}

// --- a life for an ad

void LivesRefillPopup::OfferLife() {
    // The life is granted even if the popup has gone; just the closing needs it.
    const auto earned = [self = WeakRef(this)] {
        Lives().AddSingleLife();
        CustomAnalyticsEvent::LogFreeItemAnalytics({}, "ad_watch_lives_refill", 1);
        if (self) self->ClosePopup(true);
    };
    life.Make({.placement = AdPlacement::LivesRefill,
               .screen = "LivesRefillPopup",
               .reported = "livesrefillpopup",
               .earned = earned,
               .show = [this](bool isThere) { AdsButton->SetActive(isThere); },
               .isAllowed = [] { return !Lives().IsLivesFull(); }});
}

// --- lives from teammates

void LivesRefillPopup::GetFreeLivesDelegate() {
    CloseForHomeScreen(*this);
    Team::Get().Visit();
}

void LivesRefillPopup::UpdateLivesPanel() {
    const std::vector<LivesInvertoryItemInfo>& inventory = Lives().LivesInventoryList();
    // Create all rows again. A teammate who gave several lives has several rows, and any of them may have been used.
    for (const WeakRef<SceneObject>& row : std::exchange(gifts, {})) row->Destroy();
    // `gifts` has been emptied above, so it ends up with the rows of this pass alone, and FitFrame
    // can tell from it whether there are gifts.
    for (const LivesInvertoryItemInfo& gift : inventory) {
        const WeakRef<SceneObject> row = lifeInventoryItemPanelPrefab.Create(livesListContents.Get());
        if (!row) return;
        row->Need<LifeInventoryItemPanel>().FillDetail(gift, *this);
        gifts.push_back(row);
    }
    const bool asks = inventory.empty() && Team::Exists() && AreTeamsUnlocked();
    // After a failed level, the ask panel appears without its button, as a hint. Otherwise members
    // get the panel with the button, and players without a team get the join panel.
    const bool canRequestLives = openFromRetryLevel || Team::Get().IsMember();
    askLivesPanel->SetActive(asks && canRequestLives);
    askLivesBtn->SetActive(!openFromRetryLevel);
    joinClanPanel->SetActive(asks && !canRequestLives);
    FitFrame();
}

}  // namespace brisklane
