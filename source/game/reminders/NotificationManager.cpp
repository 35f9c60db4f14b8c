/*
 * Plans the reminders when the app is paused and withdraws them when it resumes.
 * AssignNotifications chooses them from the player's lives, level and recent losses, and passes
 * each through Remind, which looks up the texts and hands them to LocalNotificationManager. The
 * pause also begins an absence, which the return ends before the delivered reminders are reported.
 */
#include "game/reminders/NotificationManager.h"

#include "engine/core/Random.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/sessions/Absence.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(NotificationManager);

namespace {

constexpr double infiniteLivesWarning = 1200;  // seconds before they end
constexpr int lastLevelOfHourReminder = 50;
constexpr int lossesForHalfDayReminder = 2;

void Remind(eLocalNotification kind, double seconds, const std::string& titleId, const std::string& messageId) {
    const LanguageManager& texts = LanguageManager::Instance();
    // The texts are looked up when the reminder is scheduled, so it keeps the wording of that
    // moment.
    LocalNotificationManager::ScheduleNotification(kind, ToTicks(seconds), texts.GetTextFromID(titleId),
                                                   texts.GetTextFromID(messageId));
}

void RemindOfLives(const LivesManager& lives) {
    const MiscellaneousData& rules = Miscellaneous();
    if (const double next = lives.LivesTimeLeftInSecs(); next > 0) {
        // `next` already covers one missing life, hence the - 1. With 5 lives at most, 2 left, 600
        // seconds to the next and 1800 per life, this is 600 + 1800 * 2 = 4200 seconds.
        const double after = static_cast<double>(rules.LiveGenerationTime) *
                             (std::int64_t{LivesManager::MaxLives()} - lives.LivesCount() - 1);
        Remind(eLocalNotification::LIVES_FULL, next + after, "strLivesFull", "strLivesFullMsg");
    } else if (const double left = lives.InfiniteTimeLeftInSecs(); left > infiniteLivesWarning) {
        // With 3600 seconds left, the reminder comes after 2400. With 1200 or fewer left, there is
        // none.
        Remind(eLocalNotification::INFINITE_LIFE, left - infiniteLivesWarning, "strInfiniteLives",
               "strInfiniteLivesMsg");
    }
}

}  // namespace

void NotificationManager::Init() { Ensure("NotificationManager"); }

void NotificationManager::AssignNotifications() {
    // Without a LivesManager, only the reminders about lives are left out.
    if (const LivesManager* lives = LivesManager::Instance().Get()) RemindOfLives(*lives);
    if (Player().CurrentMatchThreeLevel <= lastLevelOfHourReminder)
        Remind(eLocalNotification::DISENGAGE_1HR, 3600, "strDisengage1HrTitle", "strDisengage1HrMsg");
    if (Preferences::GetInt("ConsecutiveLossCount") >= lossesForHalfDayReminder) {
        // One number is used for both texts, so that the title and the message belong together.
        const std::string variant = std::to_string(Random::Effects().Range(1, 4));
        Remind(eLocalNotification::DISENGAGE_12HR, 43200, "strDisengage12HrTitle" + variant,
               "strDisengage12HrMsg" + variant);
    }
}

void NotificationManager::AppPaused(bool paused) {
    if (paused) {
        AssignNotifications();
        Absence::Begin();
        // Has to follow AssignNotifications, which may have set the state of a reminder to
        // "Scheduled" in this data.
        CustomDataManager::Instance()->Save();  // it may have handled the pause earlier
    } else {
        Absence::End();
        // Reads the statuses before CancelAll removes the notifications they belong to.
        LocalNotificationManager::CheckStatus();
        LocalNotificationManager::CancelAll();
    }
}

}  // namespace brisklane
