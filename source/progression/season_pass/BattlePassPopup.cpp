/*
 * Fills the season pass popup and runs its animations. InitData builds one row per tier, places
 * the bonus panel after them and sets the bar, texts and buttons from the pass manager's state.
 * When a tier has just been completed, the popup first shows the state before that, and the
 * routine OpenTier then moves it to the present state. Slots report back through OnClaimed and
 * ExplainRewards, and the ad doubler redraws its part through ShowDoubler.
 */
#include "progression/season_pass/BattlePassPopup.h"

#include <algorithm>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/ScrollView.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/screen_parts/MakeMeVisibleInScroll.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/TextBrisklane.h"
#include "game/timers/CountDownTimer.h"
#include "meta_shell/TopHudManager.h"
#include "progression/CollectBar.h"
#include "progression/RewardSlot.h"
#include "progression/StepLooks.h"
#include "progression/season_pass/BattlePassBonusPanel.h"
#include "progression/season_pass/BattlePassIcon.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassSlot.h"
#include "progression/season_pass/PassPopups.h"
#include "progression/season_pass/PassSale.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassPopup);
DESCRIBE_COMPONENT(BattlePassTierPanel);

namespace {

constexpr float untilTierOpens = 0.5f;
constexpr float untilNextTier = 0.5f;
constexpr float scrollDelay = 0.5f;
constexpr float scrollSeconds = 2;
constexpr double tutorialDelay = 0.2;

}  // namespace

void BattlePassPopup::Open(bool tierOpened) { OpenPassPopup(eGamePopups::BATTLE_PASS_POPUP, {tierOpened}); }

void BattlePassPopup::InitData() {
    OnClosing(TopHudManager::ShowAbovePopups());
    const int tier = Pass().CurrentTierIndex();
    // The argument only asks for the animation. Below tier 2 it is ignored and the popup shows the
    // present state at once.
    const bool opens = Argument<bool>() && tier >= 2;
    // In the bonus tier no further row can become the current one, so only the bonus panel is told
    // about the opening.
    const bool opensTier = opens && !Pass().IsBonusTier();
    // With an opening, the rows start one tier behind. At tier 3 they are built as if tier 2 were
    // current, so that OpenTier has a change to show.
    BuildRows(opensTier ? tier - 1 : tier);
    bonusPanel->Show(*this, opens);

    const bool isPremium = Pass().IsPremiumPassActivated();
    premiumPassActivateBtn->SetActive(!isPremium);
    premiumPassActivatedBtn->SetActive(isPremium);
    // Close the popup when the pass is sold, because everything in it is out of date then.
    PassSale::Instance().Sold.Add(WeakRef<WeakRefTarget>(this), [this] { ClosePopup(false); });
    for (const WeakRef<SceneObject>& picture : ticketPictures) picture->Need<Image>().sprite = Pass().TicketIcon();

    barPanel->SetActive(!Pass().IsPiggyFull());
    statusText->Object().SetActive(Pass().IsPiggyFull());
    statusText->SetStringId(isPremium ? "strBattlePassClaimAllRewards" : "strBattlePassClaimAllRewards2");
    // In the bonus tier a coin takes the place of the tier number, because the tickets fill the
    // piggy bank there.
    coinIcon->SetActive(Pass().IsBonusTier());
    currentTierText->Object().SetActive(!Pass().IsBonusTier());
    if (opensTier) {
        // The completed tier's own target is used for both values, so the bar starts out full. At
        // tier 3 this is the target of tier 2, shown beside the number 2.
        const int target = Pass().Tiers()[static_cast<std::size_t>(tier - 1)].Target;
        currentTierText->text = std::to_string(tier - 1);
        targetBar->Show(target, target);
        StartRoutine(OpenTier(tier - 1));
    } else {
        currentTierText->text = std::to_string(tier);
        targetBar->Show(Pass().CollectedTarget(), Pass().Target());
    }
    OfferDoubler();
    ShowDoubler();
}

void BattlePassPopup::BuildRows(int shownTier) {
    // The template row stays hidden, so each copy has to be switched on separately.
    row->SetActive(false);
    for (int tier = 0; tier < std::ssize(Pass().Tiers()); ++tier) {
        SceneObject& made = CopyObject(*row, row->Parent());
        made.name = std::to_string(Pass().Tiers()[static_cast<std::size_t>(tier)].Tier);
        made.SetActive(true);
        panelList.push_back(made.Get<BattlePassTierPanel>());
        // Rows are appended in tier order, so an index into panelList is also the tier index.
        // OpenTier and RowToExplain rely on this.
        panelList.back()->Show(*this, tier, shownTier);
    }
    SceneObject& last = bonusPanel->Object();
    // The copies were added to the same parent after the bonus panel, so it has to move behind
    // them to stay the end of the list.
    last.SetSiblingIndex(last.Parent()->ChildCount() - 1);
    // The introduction starts at the bonus panel and then scrolls through the tiers, so the usual
    // choice of a row is skipped.
    if (HomeTutorial::Get().CurrentTutorial() == eUnforcedFtueEvent::OnBattlePassIntro1) {
        ScrollTo(last);
        StartRoutine(ScrollThroughTiers());
        return;
    }
    // A free reward that the tutorial will point to takes precedence over the current tier.
    if (SceneObject* explained = RowToExplain()) return ScrollTo(*explained);
    // Without a tutorial, the current tier is shown. The bonus panel is shown instead if the bank
    // is full or the tier lies past the last row: with 30 rows, index 29 is the last that selects
    // a row.
    ScrollTo(shownTier < std::ssize(panelList) && !Pass().IsPiggyFull()
                 ? panelList[static_cast<std::size_t>(std::max(0, shownTier))]->Object()
                 : last);
}

// Picks the lowest tier whose free reward is pending. BuildRows, OpenTier and ExplainRewards all
// ask here, so they agree on the same row.
SceneObject* BattlePassPopup::RowToExplain() const {
    if (!HomeTutorial::Get().CanStartTutorial(eUnforcedFtueEvent::OnBattlePassIntro2)) return nullptr;
    for (int tier = 0; tier < std::ssize(panelList); ++tier)
        if (Pass().IsPending(Pass().free, tier)) return &panelList[static_cast<std::size_t>(tier)]->Object();
    return nullptr;
}

void BattlePassPopup::ExplainRewards() {
    SceneObject* explained = RowToExplain();
    // A tutorial that is already running is left alone.
    if (!explained || HomeTutorial::Get().CurrentTutorial() != eUnforcedFtueEvent::None) return;
    ScrollTo(*explained);
    HomeTutorial::Get().StartTutorial(eUnforcedFtueEvent::OnBattlePassIntro2, tutorialDelay);
}

// Waits for the next frame, because the rows have no positions before that.
void BattlePassPopup::ScrollTo(SceneObject& shown) {
    CallLater(0, [shown = WeakRef(&shown)] { shown->Need<MakeMeVisibleInScroll>().SnapMeImmidate(); });
}

Routine BattlePassPopup::ScrollThroughTiers() {
    co_await RealSeconds(scrollDelay);
    // Moves the scroll position from 0 to 1 in two seconds. The tween is unscaled, like the wait
    // in real seconds before it, so a changed game speed doesn't affect either.
    Tween::Value(*this, 0, 1, scrollSeconds, [this](float part) { scrollRect->SetVerticalPosition(part); },
                 {.ease = Ease::InOutQuad, .unscaled = true});
}

// Plays the opening in two steps. For completed = 2, row 2 turns into a completed tier after half
// a second; half a second later the number becomes 3, the bar shows the real tickets and row 3
// becomes current. A row must exist at completed + 1, which is why InitData doesn't start this in
// the bonus tier.
Routine BattlePassPopup::OpenTier(int completed) {
    const auto index = static_cast<std::size_t>(completed);
    co_await RealSeconds(untilTierOpens);
    SoundBase::PlayOneShot(&SoundBase::lockOpen);
    // Both rows get the same current tier, completed + 1. This row is now below it and counts as
    // completed, while the next one equals it.
    panelList[index]->Change(completed + 1);
    PlayPassEffect(*coinIcon->Parent());
    co_await RealSeconds(untilNextTier);
    currentTierText->text = std::to_string(completed + 1);
    targetBar->Show(Pass().CollectedTarget(), Pass().Target());
    panelList[index + 1]->Change(completed + 1);
    // If the tutorial has a row to point to, BuildRows has already scrolled there, and scrolling
    // to the new tier would move it out of view.
    if (!RowToExplain()) panelList[index + 1]->Object().Need<MakeMeVisibleInScroll>().SnapMe();
}

void BattlePassPopup::OnClose(Completion cb) {
    // The icon exists only on some screens, so it may be missing when the popup closes.
    if (BattlePassIcon::Instance()) BattlePassIcon::Instance()->UpdateIcon(false);
    BasePopup::OnClose(std::move(cb));
}

void BattlePassPopup::OnClaimed() {
    // The bonus panel is drawn again only after the last pending reward is claimed while the bank
    // is full, since earlier claims don't meet its condition.
    if (Pass().PendingRewardToCollect() == 0 && Pass().IsPiggyFull()) bonusPanel->Show(*this, false);
}

void BattlePassPopup::ShowInfo(const SceneObject& beside, const char* textId) {
    ShowTooltip(*tooltip, beside, LanguageManager::Instance().GetTextFromID(textId));
}

void BattlePassPopup::InfoDelegate() {
    OpenPassPopup(eGamePopups::BATTLE_PASS_CORE_LOOP_POPUP, {}, {.forceOpen = true});
}

void BattlePassPopup::ActivateDelegate() {
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP, {}, {.forceOpen = true});
}

// --- double tickets for watching an ad

void BattlePassPopup::OfferDoubler() {
    // The doubler is activated even if the popup has gone by the time the ad is finished. Only the
    // redraw depends on the popup, hence the weak reference.
    const auto earned = [self = WeakRef(this)] {
        Pass().ActivateTicketDoubler();
        if (self) self->ShowDoubler();
    };
    doubler.Make({.placement = AdPlacement::BattlePassTicketDoubler,
                  .screen = "BattlePassPopup",
                  .reported = "battlepasspopup",
                  .earned = earned,
                  .show = [this](bool isThere) { adBtnObj->SetActive(isThere); },
                  .isAllowed =
                      [] {
                          // The ad isn't offered while a doubler is running, nor during a
                          // tutorial.
                          return !Pass().IsTicketDoublerActivated() &&
                                 HomeTutorial::Get().CurrentTutorial() == eUnforcedFtueEvent::None;
                      }});
}

// Switches between the ad offer and the running timer. It runs when the popup opens, after an ad
// has been earned and from the timer's listener, and reads the state anew each time.
void BattlePassPopup::ShowDoubler() {
    const bool isRunning = Pass().IsTicketDoublerActivated();
    ad2xTag->SetActive(isRunning);
    adActiveTimer->Object().SetActive(isRunning);
    doubler.Refresh();
    // Without a running doubler the timer is hidden, so it gets no end time.
    if (!isRunning) return;
    adActiveTimer->AddListner([self = WeakRef(this)] {
        if (self) self->ShowDoubler();
    });
    adActiveTimer->SetTime(Clock::ToLocal(Pass().TicketDoublerEndTime()),
                           LanguageManager::Instance().GetTextFromID("strBattlePassAdActiveStatus"));
}

void BattlePassPopup::AdInfoDelegate() { ShowInfo(*adInfoBtnObj, "strBattlePassTooltip11"); }

// --- a tier

void BattlePassTierPanel::Show(BattlePassPopup& popup, int shownTier, int currentTier) {
    screen = &popup;
    tier = shownTier;
    countText->text = std::to_string(tier);
    countText->Object().SetActive(tier > 0);
    starObj->SetActive(tier == 0);
    looks->Show(tier, currentTier);
    // A tier is completed if it lies below the current one: with current tier 3, tiers 0 to 2 are
    // completed and tier 3 is not.
    for (const WeakRef<BattlePassSlot>& slot : {freeSlot, premiumSlot}) slot->Show(popup, tier, tier < currentTier);
}

void BattlePassTierPanel::Change(int currentTier) {
    looks->Change(tier, currentTier);
    // Uses the popup that Show has stored, so Show must have run before.
    for (const WeakRef<BattlePassSlot>& slot : {freeSlot, premiumSlot}) slot->Show(*screen, tier, tier < currentTier);
}

void BattlePassTierPanel::TierNodeDelegate() { screen->ShowInfo(Object(), "strBattlePassTooltip5"); }

}  // namespace brisklane
