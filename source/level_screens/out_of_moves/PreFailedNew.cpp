/*
 * Runs the popup that offers a continue and, after a refusal, leads through the warnings to the
 * lost level. Start takes a snapshot of the offer, which the buttons, the ads and the reports then
 * share. A continue closes the popup through BasePopup, while the popup's own ClosePopup means a
 * refusal. Once the answered flag is set, the buttons and further attempts to close do nothing.
 */
#include "level_screens/out_of_moves/PreFailedNew.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/level_flow/Continues.h"
#include "board/level_flow/LevelReports.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/SeasonPass.h"
#include "game/interfaces/Store.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/GoalList.h"
#include "level_screens/OpenCoinShop.h"
#include "level_screens/before_level/LevelRetryPopup.h"
#include "level_screens/leaving/LevelStakes.h"
#include "level_screens/out_of_moves/ContinuePanel.h"
#include "level_screens/out_of_moves/GUIEvents.h"
#include "level_screens/out_of_moves/MultipleAdViewPopup.h"
#include "level_screens/out_of_moves/OutOfMovesReports.h"

namespace brisklane {

DESCRIBE_COMPONENT(PreFailedNew);

// The popup is tied to isAwaited, which LoseLevel clears, so it is no longer wanted once the level
// is lost.
void PreFailedNew::Open(eGamePopups stage) {
    PopupManager::Open(stage, {}, {.isWanted = [] { return Level().continues->isAwaited; }});
}

void PreFailedNew::InitData() {
    LevelManager::OnContinue.Add(this, &PreFailedNew::OnContinue);
    SeasonPass::Get().OfferInLevel(Object().Need("Frame"));
}

void PreFailedNew::Start() {
    const bool timed = Level().LC.limitType == LIMIT::TIME;
    if (title) title->SetStringId(timed ? "strOutOfTime" : "strOutOfMoves");
    if (goalsPanel) ShowGoals();

    // Without an offer, the panels and the button are hidden. Start must then return before it
    // calls or subscribes ShowAds, because that reads the offer.
    offer = ContinueOffer::Now();
    continueBtn->Object().SetActive(offer.has_value());
    coinsMainPanel->Object().SetActive(offer.has_value());
    adsMainPanel->Object().SetActive(false);
    if (!offer) return;

    const ContinueConfigNew& terms = offer->terms;
    coinsMainPanel->Show(timed ? terms.ExtraSecWithCoins : terms.ExtraMovesWithCoins, timed, terms.BoostersWithCoins);
    continuePanel->text = NumberText(terms.CoinsCost);
    adsMainPanel->Show(timed ? terms.ExtraSecWithAds : terms.ExtraMovesWithAds, timed, terms.BoostersWithAds);
    ShowAds();
    RewardedAds::Get().AvailabilityChanged.Add(this, &PreFailedNew::ShowAds);
    // The warnings repeat the offer, so only the first stage reports it. ShowAds must have run by
    // now, since it sets withAd.
    if (popup == eGamePopups::PREFAILED_INGAME) ReportOffer(*offer, withAd);
}

// Adds up the pieces of all targets. Each target counts from 0 to its own count, so a surplus in
// one can't hide a lack in another. With counts 20 and 10, of which 5 and 10 are left, done is 15
// of 30: the text shows 50 percent and still "strPlayOnAnyway", because the other text needs more
// than half. The lower limit of 1 for wanted avoids a division by zero.
void PreFailedNew::ShowGoals() {
    const std::vector<TargetData>& targets = Level().goals->GetTargets();
    goalsPanel->Show(Level().LC, GoalList::Numbers::Left);
    int wanted = 0, done = 0;
    for (const TargetData& target : targets) {
        wanted += target.count;
        done += std::clamp(target.count - target.left, 0, std::max(target.count, 0));
    }
    goalsProgressBar->SetMax(static_cast<float>(std::max(wanted, 1)));
    goalsProgressBar->SetValue(static_cast<float>(done));
    goalsProgressBar->Object().SetActive(done > 0);
    goalsProgress->LoadFormattedString(done * 100 / std::max(wanted, 1));
    // Don't ask players to finish the level if they are far from the goals.
    encouragement->SetStringId(2 * done > wanted ? "strPlayOn" : "strPlayOnAnyway");
}

// --- continuing

void PreFailedNew::ContinueLevel(const ContinuePurchase& sold) {
    // Must be set before Continue, so that OnContinue doesn't take this sale for a season pass if
    // it is called in turn.
    answered = true;
    Level().continues->Continue(sold);
    // The override would return at once, as answered is set, and leave the popup open.
    BasePopup::ClosePopup(true);
}

// If this popup didn't sell the continue, it came with the season pass.
void PreFailedNew::OnContinue() {
    // Reads the old flag and sets the new one together, so the continue is handled once and later
    // taps have no effect.
    if (std::exchange(answered, true)) return;
    BasePopup::ClosePopup(true);
    if (offer) ReportResponse(*offer, withAd, {"qzp_iap", true});
}

void PreFailedNew::Continue() {
    if (answered) return;
    const ContinueConfigNew& terms = offer->terms;
    // If the coins can't be taken, the popup stays unanswered, and the player can try again after
    // the shop.
    if (!Player().AddCoins(-terms.CoinsCost, false, true)) return OpenCoinShop(*this);
    continueBtn->interactable = false;
    ContinueLevel(
        {.ExtraMoves = terms.ExtraMovesWithCoins, .ExtraSecs = terms.ExtraSecWithCoins, .CoinsSpent = terms.CoinsCost});
    CustomAnalyticsEvent::LogItemBuyAnalytics(terms.CoinsCost, ItemMap{{"moves", terms.ExtraMovesWithCoins}},
                                              "out_of_move");
    ReportResponse(*offer, withAd, {"coins", true});
}

void PreFailedNew::OnAdClick() {
    if (answered) return;
    // The popup may be gone by the time the ads end, so the callback holds a weak reference.
    MultipleAdViewPopup::Open(offer->terms.AdCount, [self = WeakRef(this)](int watched) {
        if (self) self->AdsWatched(watched);
    });
}

// Fewer ads than AdCount earn nothing. With AdCount 2, one watched ad refreshes the button and is
// reported as not continued, and the popup stays open for another choice.
void PreFailedNew::AdsWatched(int watched) {
    const ContinueConfigNew& terms = offer->terms;
    const bool enough = watched >= terms.AdCount;
    if (enough) Player().PlusFiveAdSeen();
    if (enough)
        ContinueLevel({.ExtraMoves = terms.ExtraMovesWithAds,
                       .ExtraSecs = terms.ExtraSecWithAds,
                       .WithAd = true,
                       .AdsWatched = watched});
    else
        ShowAds();
    ReportResponse(*offer, withAd, {"ad", enough});
}

// withAd never goes back to false here. A panel that was shown once therefore stays, and switches
// to the image for no ads when none is ready.
void PreFailedNew::ShowAds() {
    const int count = offer->terms.AdCount;
    const bool isReady = count > 0 && Level().continues->ShouldShowExtraMovesAds &&
                         RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::ExtraMoves(offer->tier, 1));
    withAd = withAd || isReady;
    adsMainPanel->Object().SetActive(withAd);
    adsPanelAdsButton->SetActive(isReady && count != 2);
    adsPanel2AdsButton->SetActive(isReady && count == 2);
    adsPanelAdsNoAds->SetActive(!isReady);
}

// --- declining

void PreFailedNew::TapToViewDelegate() {
    GUIEvents::Instance()->ActivateTapToReturn(popup);
    // The base version closes without a refusal: answered stays false, and no warning opens.
    BasePopup::ClosePopup(false);
}

// Each refusal leads to the next stage that has something to warn about. With 3 quest items and 1
// ticket, the quest warning follows the first popup, then the power rush warning, and the next
// refusal loses the level. With nothing at stake, the first refusal loses it.
void PreFailedNew::ClosePopup(bool playSound) {
    if (answered) return;
    answered = true;
    const LevelStakes stakes = LevelStakes::Now();
    const bool isFirst = popup == eGamePopups::PREFAILED_INGAME;
    const bool isLast = popup == eGamePopups::PREFAILED_INGAME_POWERRUSH;
    if (isFirst && stakes.questItems > 0) {
        BasePopup::ClosePopup(playSound);
        Open(eGamePopups::PREFAILED_INGAME_QUEST);
    } else if (!isLast && (stakes.powerRushTier > 0 || stakes.tickets > 0)) {
        BasePopup::ClosePopup(playSound);
        Open(eGamePopups::PREFAILED_INGAME_POWERRUSH);
    } else {
        LoseLevel(playSound);
    }
}

// A refusal is reported here and not at each stage, so going through the warnings sends a single
// "none".
void PreFailedNew::LoseLevel(bool playSound) {
    Level().continues->isAwaited = false;
    MetaIngameDataBridge::Instance().ClearItemsCollectionData();
    Level().reports->LogLose();
    SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::gameOver, 0));
    Shop::Get().OfferAtLoss();
    LevelRetryPopup::Open();
    BasePopup::ClosePopup(playSound);
    if (offer) ReportResponse(*offer, withAd, {"none", false});
}

}  // namespace brisklane
