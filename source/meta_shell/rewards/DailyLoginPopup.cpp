/*
 * Decides whether the daily gift is due, shows the calendar and pays the gift out. Open passes the
 * current UTC time as the popup's argument; InitData reads it back, picks the day with its reward
 * and draws all days. OnClaim grants the reward, opens the chest over this popup and then
 * schedules the next reminder.
 */
#include "meta_shell/rewards/DailyLoginPopup.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Image.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/config/records/RewardsData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/TextBrisklane.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(DailyLoginDay);
DESCRIBE_COMPONENT(DailyLoginPopup);

namespace {

using namespace std::chrono_literals;

std::chrono::local_days DayOf(LocalTime moment) { return std::chrono::floor<std::chrono::days>(moment); }

// Schedules a reminder for ten in the morning: tomorrow if it is before eight now, otherwise on the day after tomorrow.
void ScheduleReminder() {
    const LocalTime now = Clock::LocalNow();
    const LanguageManager& texts = LanguageManager::Instance();
    // Adding 40 hours picks the day: Monday 07:00 becomes Tuesday 23:00, so the reminder comes on
    // Tuesday at ten, 27 hours from now. Monday 08:00 becomes Wednesday 00:00, so it comes on
    // Wednesday.
    LocalNotificationManager::ScheduleNotification(eLocalNotification::DAILY_BONUS, DayOf(now + 40h) + 10h - now,
                                                   texts.GetTextFromID("strCollectDailyReward"),
                                                   texts.GetTextFromID("strDailyRewardWaiting"));
}

// Only the number of booster entries counts, not their amounts or the coins: two or more give
// silver.
RewardChest ChestOf(const GenericRewardData& reward) {
    return reward.Boosters.size() < 2 ? RewardChest::Bronze : RewardChest::Silver;
}

}  // namespace

void DailyLoginDay::Show(int day, int currentDay, bool isChest) {
    label->LoadFormattedString(day);
    highlight->SetActive(day == currentDay);
    if (isChest) gift->Need<Image>().sprite = "rewards/silver";
    gift->SetActive(day >= currentDay);
    tick->SetActive(day < currentDay);
    if (day == currentDay) gift->Need<ClipPlayer>().Play("gift_shakes");
}

bool DailyLoginPopup::IsDue() {
    const std::optional<UtcTime> last = Player().DailyBonusData.LastCollectedTime;
    // Compares whole local days, not 24 hours: after a claim at 23:59 the next gift is due a
    // minute later. Without an earlier claim it is due at once.
    return !last || DayOf(Clock::LocalNow()) > DayOf(Clock::ToLocal(*last));
}

void DailyLoginPopup::Open(PopupOptions options) {
    PopupManager::Open(eGamePopups::DAILY_BONUS, {Clock::UtcNow()}, options);
}

const PopupSample sample({eGamePopups::DAILY_BONUS}, [](auto) { DailyLoginPopup::Open(); });

void DailyLoginPopup::InitData() {
    const auto& rewards = Rewards().DailyLoginReward;
    const int last = static_cast<int>(std::min(days.size(), rewards.size()));
    // A streak of 0 gives day 1, and with seven days and rewards a streak of 9 stays at day 7. The
    // inner max keeps the upper bound at 1 when there are no days or rewards, because std::clamp
    // needs bounds in order.
    currentDay = std::clamp<int>(Player().DailyBonusData.StreakDay, 1, std::max(1, last));
    timestamp = Argument<UtcTime>();
    if (!rewards.empty()) reward = rewards[static_cast<std::size_t>(currentDay - 1)];
    UpdateUI();
}

void DailyLoginPopup::UpdateUI() {
    const auto& rewards = Rewards().DailyLoginReward;
    for (std::size_t day = 0; day < days.size(); ++day) {
        const bool isChest = day < rewards.size() && ChestOf(rewards[day]) != RewardChest::Bronze;
        days[day]->Show(static_cast<int>(day) + 1, currentDay, isChest);
    }
}

void DailyLoginPopup::OnClaim() {
    // Another popup of this kind may have waited behind the first one.
    if (!IsDue()) return ClosePopup(true);
    {
        // The block keeps the claim and the grant in one transaction. GrantReward runs while the
        // arguments for the chest popup are built, so that popup shows what the player already
        // owns.
        const SaveTransaction claim;
        UserData& player = Player();
        // This is the time at which Open was called, not the time of the tap.
        player.DailyLoginClaimed(timestamp);
        if (reward.CoinReward > 0) player.DailyDealCoinCollected();
        GenericBoxRewardPopup::Open(ChestOf(reward), {GrantReward(reward)}, {.forceOpen = true});
    }
    CloseWhenCovered();
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "daily_reward", 0);
    ScheduleReminder();
}

}  // namespace brisklane
