/*
 * Fills the popup after a win and then lets the animator lead. `InitRewards` copies the stars and
 * coins, picks the theme, offers the coin ad and fires a trigger, and the clips call back for the
 * stars, their sounds and the tickets. The ticket ad is offered only after the player has chosen
 * the coin ad. Both ads grant their gain even if the popup is gone by then, and touch the labels
 * only if it still exists.
 */
#include "level_screens/level_complete/LevelRewardPopup.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "board/LevelManager.h"
#include "board/panel/LevelPanel.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"
#include "engine/ui/TouchDelay.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/Ads.h"
#include "game/interfaces/SeasonPass.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelRewardPopup);

namespace {

constexpr double ticketDoubling = 0.66;  // seconds until the additional tickets are counted
constexpr double darkening = 0.25;       // seconds until the level is dark
constexpr const char* reportedScreen = "levelrewardpopup";
constexpr const char* adScreen = "LevelEndRewardPopup";

// Also passed to the ticket offer as its condition. Tickets can be doubled once, and a full piggy
// rules it out.
bool CanDoubleTickets() {
    SeasonPass& pass = SeasonPass::Get();
    return pass.PendingTickets() > 0 && !pass.IsPiggyFull() && !pass.IsTicketDoublerActivated();
}

}  // namespace

void LevelRewardPopup::InitRewards() {
    TouchDelay::Begin(Object());  // the player may still be tapping to skip the bonus
    // The bridge holds the result of the level just won, so the numbers are copied before an ad
    // can add to them.
    const MetaIngameDataBridge& won = MetaIngameDataBridge::Instance();
    const bool league = won.CurrentModeType == eGameMode::LEAGUE_PROGRESSION;
    starsCollected = won.StarsEarned;
    coinsCollected = won.LevelReward.Of(RewardKind::Coins).Amount;
    ShowTheme(league);
    coinReward->text = NumberText(coinsCollected);
    if (league) levelText->SetStringId("strStageNumber");
    // The player's level is already raised, so the one just won is one lower: if level 13 is next,
    // the title shows 12.
    levelText->LoadFormattedString(NextLevelNumber(won.CurrentModeType) - 1);
    // Both ad buttons start hidden. Their offers show them through `show` when there is an ad.
    adBtnObj->SetActive(false);
    battlePassAdBtnObj->SetActive(false);
    if (coinsCollected > 0) OfferCoins();
    battlePassTicketReward->SetActive(false);
    // The ticket ad is requested now, although it is offered later, so that it has time to load.
    if (SeasonPass::Get().IsActive()) RewardedAds::Get().LoadRewardedAd(AdPlacement::BattlePassTicketDoubler);
    // The trigger's name ends in the number of stars: 2 stars fire "Star2".
    Object().Need<Animator>().SetTrigger("Star" + std::to_string(starsCollected));
    // Hide the panel when it is dark, because its numbers would show behind the titles.
    CallLater(darkening, [] { LevelManager::Instance()->panel->Object().SetActive(false); });
}

// League stages ignore the difficulty. Exactly one of the four theme panels is shown.
void LevelRewardPopup::ShowTheme(bool league) {
    const LevelDifficulty difficulty = LevelManager::Instance()->LC.levelDifficulty;
    const bool hard = !league && difficulty == LevelDifficulty::HARD;
    const bool veryHard = !league && difficulty == LevelDifficulty::VERYHARD;
    leagueThemePanel->SetActive(league);
    hardThemePanel->SetActive(hard);
    veryHardThemePanel->SetActive(veryHard);
    easyThemePanel->SetActive(!league && !hard && !veryHard);
    // The order must match the children of `textParent`. A hard level shows the first and third
    // titles, an easy one only the third, and a league stage only the fourth.
    for (std::size_t title = 0; const bool isShown : {hard, veryHard, !league, league})
        textParent->Child(title++).SetActive(isShown);
    defaultTrophy->SetActive(!league);
    leagueTrophy->SetActive(league);
}

void LevelRewardPopup::HideRelevantStars() {
    // Stars are filled from the first child on: with 2 stars, children 0 and 1 are marked and
    // child 2 is not.
    for (int star = 0; star < 3; ++star)
        starsPanel->Child(static_cast<std::size_t>(star)).Need("Mark").SetActive(star < starsCollected);
}

void LevelRewardPopup::PlayStarSfx(int starNum) {
    // `starNum` counts from 1, the sound variants from 0. A star that was not earned stays silent.
    if (starNum <= starsCollected) SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::star, starNum - 1));
}

// --- coins for an ad

void LevelRewardPopup::OfferCoins() {
    // The coins are captured by value and the popup weakly, because the reward must be granted
    // even if the popup is destroyed before the ad ends.
    const auto earned = [self = WeakRef(this), coins = coinsCollected] {
        const GenericRewardData more{.CoinReward = coins};
        const GrantedReward given = GrantReward(more);
        // If the ad ends late, the level's reward has already been shown at the hub, and is empty.
        GrantedReward& flying = MetaIngameDataBridge::Instance().LevelReward;
        if (!flying.IsEmpty()) flying.Add(given);
        CustomAnalyticsEvent::LogFreeItemAnalytics(more, "ad_watch_level_end", 0);
        if (!self) return;
        // The ad gives the level's coins once more, so 50 become 100.
        self->coinReward->text = NumberText(2 * coins);
        self->moreCoins.End();
    };
    moreCoins.Make({.placement = AdPlacement::CoinDoubler,
                    .screen = adScreen,
                    .reported = reportedScreen,
                    .earned = earned,
                    .show = [this](bool isThere) { adBtnObj->SetActive(isThere); }});
}

// The tickets are offered whether or not the coin ad is watched to its end.
void LevelRewardPopup::OnAdWatch() {
    moreCoins.Watch();
    OfferTickets();
}

// --- tickets of the season pass

void LevelRewardPopup::EnableBattlePassDoubler() {
    SeasonPass& pass = SeasonPass::Get();
    if (!pass.IsActive() || pass.PendingTickets() <= 0) return;
    battlePassTicketReward->SetActive(true);
    battlePassIcon->sprite = pass.TicketIcon();
    battlePassRewardText->text = std::to_string(pass.PendingTickets());
    battlePassDoublerEffect->Object().SetActive(false);
    // The tickets are already doubled, so only show the animation.
    if (pass.IsTicketDoublerActivated()) ShowDoubledTickets(pass.PendingTickets() / 2);
}

// `before` serves as the old number and as the gain, since doubling adds as much as there was.
void LevelRewardPopup::ShowDoubledTickets(int before) {
    battlePassRewardText->text = std::to_string(before);
    battlePassDoublerEffect->text = fmt::format("+{}", before);
    battlePassDoublerEffect->Object().SetActive(true);
    CallLater(ticketDoubling, [this] {
        // Reads the pass again instead of computing 2 * `before`, so the label ends on the real
        // number.
        battlePassRewardText->text = std::to_string(SeasonPass::Get().PendingTickets());
        battlePassDoublerEffect->Object().SetActive(false);
    });
}

void LevelRewardPopup::OfferTickets() {
    battlePassAdIcon->sprite = SeasonPass::Get().TicketIcon();
    const auto earned = [self = WeakRef(this)] {
        // Must be read before the doubling, which changes the pending tickets.
        const int before = SeasonPass::Get().PendingTickets();
        SeasonPass::Get().DoubleTickets();
        if (self) self->ShowDoubledTickets(before);
    };
    moreTickets.Make({.placement = AdPlacement::BattlePassTicketDoubler,
                      .screen = adScreen,
                      .reported = reportedScreen,
                      .earned = earned,
                      .show = [this](bool isThere) { battlePassAdBtnObj->SetActive(isThere); },
                      .isAllowed = CanDoubleTickets});
}

// --- leaving

void LevelRewardPopup::Rate(int rating) {
    // 1 is a like and 0 a dislike. A later choice replaces the earlier one.
    MetaIngameDataBridge::Instance().LevelRating = rating;
    like->Need("Mark").SetActive(rating == 1);
    dislike->Need("Mark").SetActive(rating == 0);
}

void LevelRewardPopup::OnCollectButton() {
    // `exchange` returns the old value, so a second tap does not start leaving again.
    if (!std::exchange(leaving, true)) GotoMetaMainScreen();
}

}  // namespace brisklane
