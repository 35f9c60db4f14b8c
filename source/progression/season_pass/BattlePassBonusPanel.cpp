/*
 * Shows the coins saved up after the last tier of the pass, and pays them out. Show() derives one
 * state from the pass and sets the text, look, lock, button and bar by it; if coins have just
 * come, a routine then animates them into the bar. The state isn't stored, so a tap on the panel
 * works it out again.
 */
#include "progression/season_pass/BattlePassBonusPanel.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/profile/CustomDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "progression/CollectBar.h"
#include "progression/MergeRewards.h"
#include "progression/StepLooks.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "progression/season_pass/PassPopups.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassBonusPanel);

namespace {

constexpr float untilCoinsFall = 0.1f;
constexpr float untilCoinsLand = 0.4f;

}  // namespace

// The checks run from the earliest stage to the last. A full bank is Payable only with the premium
// pass and when no other reward waits to be collected; otherwise it's Full.
BattlePassBonusPanel::State BattlePassBonusPanel::CurrentState() {
    if (!Pass().IsBonusTier()) return State::Closed;
    if (!Pass().IsPiggyFull()) return State::Filling;
    const bool pays = Pass().IsPremiumPassActivated() && Pass().PendingRewardToCollect() == 0;
    return pays ? State::Payable : State::Full;
}

void BattlePassBonusPanel::Show(BattlePassPopup& popup, bool coinsCame) {
    screen = &popup;
    const State state = CurrentState();
    const bool isPremium = Pass().IsPremiumPassActivated();
    // The coins that one full bar is worth: a target of 10 at a rate of 5 gives 50.
    const int coinsOfBar = Pass().ConfigData().BonusTierTarget * Pass().ConfigData().ConversionRate;
    const LanguageManager& texts = LanguageManager::Instance();
    switch (state) {
        case State::Closed:
            infoText->text = texts.GetTextFromID(isPremium ? "strBattlePassPiggyInfo2" : "strBattlePassPiggyInfo");
            break;
        case State::Filling:
            infoText->text =
                texts.GetFormattedText(isPremium ? "strBattlePassPiggyActive2" : "strBattlePassPiggyActive", coinsOfBar,
                                       Pass().ConfigData().BonusTierTarget);
            break;
        case State::Full:
            infoText->text = texts.GetTextFromID(isPremium ? "strBattlePassPiggyClaim" : "strBattlePassPiggyFull");
            break;
        case State::Payable:
            infoText->text = texts.GetTextFromID("strBattlePassTooltip10");
            break;
    }
    // Filling and Full share look 1, while Closed has 0 and Payable 2.
    looks->Show(1, state == State::Closed ? 0 : state == State::Payable ? 2 : 1);
    premiumLock->SetActive(!isPremium);
    // Once the bank has been collected, the button stays hidden and the bar is shown in its place.
    const bool pays = state == State::Payable && !Pass().IsPiggyCollected();
    claimBtn->SetActive(pays);
    barObj->Object().SetActive(state != State::Closed && !pays);

    const int balance = Pass().BonusPiggyBalance();
    // Starts the bar one filling short, for DropCoins() to make up. With a balance of 150 and 50
    // coins to a bar, it starts at 100 and grows to 150; a balance of 30 starts at 0 instead of
    // -20.
    barObj->Show(coinsCame ? std::max(0, balance - coinsOfBar) : balance, Pass().ConfigData().BonusCoinsTarget);
    if (coinsCame && balance > 0) StartRoutine(DropCoins(balance));
}

Routine BattlePassBonusPanel::DropCoins(int balance) {
    co_await RealSeconds(untilCoinsFall);
    piggy->Play("coin_collection");
    SoundBase::PlayOneShot(&SoundBase::piggyCoinSFX);
    co_await RealSeconds(untilCoinsLand);
    PlayPassEffect(Object());
    barObj->GrowTo(balance);
}

void BattlePassBonusPanel::ClaimDelegate() {
    // Hidden before the payout, so it can't be tapped again.
    claimBtn->SetActive(false);
    // Emptying the bank and granting its coins belong in one save, or the coins could be lost
    // between the two.
    const SaveTransaction payout;
    if (const auto coins = Pass().TakePiggyBank()) {
        GenericBoxRewardPopup::Open(eGamePopups::BATTLE_PASS_PIGGY_REWARD_POPUP, {GrantReward(coins->Reward)},
                                    {.bundle = Pass().Bundle()});
        ReportPaid(*coins);
    }
    // Closes the whole screen, even if there was nothing to take.
    screen->ClosePopup(false);
}

void BattlePassBonusPanel::InfoDelegate() {
    SoundBase::PlayOneShot(&SoundBase::piggyCoinSFX);
    OpenPassPopup(eGamePopups::BATTLE_PASS_BONUS_PIGGY_INFO_POPUP, {}, {.forceOpen = true});
}

void BattlePassBonusPanel::PremiumPanelDelegate() {
    if (!Pass().IsPremiumPassActivated()) return screen->ShowInfo(Object(), "strBattlePassTooltip6");
    // Indexed by State, so the order must match the enum: Closed is 0 and gives the first text,
    // Payable is 3 and gives the last. A new state needs a text here.
    constexpr const char* messages[] = {"strBattlePassTooltip7", "strBattlePassTooltip8", "strBattlePassTooltip9",
                                        "strBattlePassTooltip10"};
    screen->ShowInfo(Object(), messages[static_cast<int>(CurrentState())]);
}

}  // namespace brisklane
