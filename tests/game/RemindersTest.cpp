/*
 * Checks which reminders are scheduled when the game is paused, and how play is split into
 * sessions. Pausing and resuming the world triggers the work, while moving the wall clock stands
 * for time away. What has to outlast a restart is kept in preferences, the store and the device's
 * notifications, so the tests read these rather than the managers.
 */
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "engine/device/Notifications.h"
#include "engine/scene/World.h"
#include "game/GameReports.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/reminders/NotificationManager.h"
#include "game/sessions/PlayerSession.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;

class Reminders : public kit::PlayerTest {
protected:
    Reminders() {
        // One life takes 1800 seconds to come back, which the expected times below build on.
        kit::Edit(configs.miscellaneousConfigs).LiveGenerationTime = 1800;
        LocalNotificationManager::Init();
        NotificationManager::Init();
    }
    // Returns the seconds until the reminder, or no value if it isn't scheduled.
    static std::optional<int> SecondsUntil(eLocalNotification kind) {
        // The value of the enum is also the notification's id on the device.
        const int id = static_cast<int>(kind);
        if (Notifications::Status(id) != NotificationStatus::Scheduled) return std::nullopt;
        // The fire time is in local time, so it is compared with the local clock. Rounding absorbs
        // fractions of a second.
        const Ticks remaining = Notifications::Find(id).value().FireTime - Clock::LocalNow();
        return static_cast<int>(std::chrono::round<std::chrono::seconds>(remaining).count());
    }
};

TEST_F(Reminders, RemindersDependOnThePlayersState) {
    player.Lives.LivesCount = 3;
    player.Lives.LivesTimeStamp = Clock::UtcNow() - 1200s;
    SceneObject::Create("LivesManager").Add<LivesManager>().CheckForTimers();
    player.CurrentMatchThreeLevel = 50;
    World::SendPaused(true);
    // The fourth life is due in 1800 - 1200 = 600 seconds and the fifth 1800 later, so the lives
    // are full after 2400.
    EXPECT_EQ(SecondsUntil(eLocalNotification::LIVES_FULL), 2400);
    EXPECT_EQ(SecondsUntil(eLocalNotification::DISENGAGE_1HR), 3600);
    EXPECT_EQ(SecondsUntil(eLocalNotification::DISENGAGE_12HR), std::nullopt);
    EXPECT_EQ(Preferences::GetText("SessionEndTimeStamp"), "134168400000000000");
    World::SendPaused(false);
    EXPECT_EQ(SecondsUntil(eLocalNotification::LIVES_FULL), std::nullopt);

    // At level 51 with two losses in a row, the reminder after 12 hours takes the place of the one
    // after an hour.
    player.CurrentMatchThreeLevel = 51;
    Preferences::SetInt("ConsecutiveLossCount", 2);
    Lives().AddInfinityLives(1000);
    World::SendPaused(true);
    for (const auto kind : {eLocalNotification::LIVES_FULL, eLocalNotification::INFINITE_LIFE})
        EXPECT_EQ(SecondsUntil(kind), std::nullopt);
    EXPECT_EQ(SecondsUntil(eLocalNotification::DISENGAGE_1HR), std::nullopt);
    EXPECT_EQ(SecondsUntil(eLocalNotification::DISENGAGE_12HR), 43200);
    World::SendPaused(false);
    // Both additions make 5000 seconds, and the reminder comes 1200 before their end, at 3800.
    // With the first 1000 alone that moment would already have passed, so there was none.
    Lives().AddInfinityLives(4000);
    World::SendPaused(true);
    EXPECT_EQ(SecondsUntil(eLocalNotification::INFINITE_LIFE), 3800);
}

TEST_F(Reminders, OneHourReminderIsDeliveredOncePerPlayer) {
    std::vector<std::string> events;
    GameReports::GameEvent.Add(&Store(), [&](const std::string& name, const Value::Map& parameters) {
        events.push_back(name + ToJson(parameters));
    });
    World::SendPaused(true);
    // Half an hour is too short for the reminder to be delivered, so it must be scheduled again at
    // the next pause and no event may be reported.
    Clock::MoveWallClock(30min);
    World::SendPaused(false);
    LocalNotificationManager::CheckStatus();  // as if the game restarts in another language
    LocalNotificationManager::CancelAll();
    World::SendPaused(true);
    EXPECT_EQ(SecondsUntil(eLocalNotification::DISENGAGE_1HR), 3600);
    LocalNotificationManager::ScheduleNotification(eLocalNotification::DAILY_BONUS, 5h, "", "");
    Restart(true);  // the game was closed
    EXPECT_EQ(Store().GetString("DISENGAGE_1HR", ""), "Scheduled");
    // The first listener belonged to the store from before the restart. If both were called, the
    // event would be listed twice.
    GameReports::GameEvent.Add(&Store(), [&](const std::string& name, const Value::Map& parameters) {
        events.push_back(name + ToJson(parameters));
    });
    Clock::MoveWallClock(2h);
    LocalNotificationManager::CheckStatus();
    LocalNotificationManager::CancelAll();
    EXPECT_EQ(events, std::vector<std::string>{R"(notification_session_start{"notification_name":"disengage_1hr"})"});
    EXPECT_EQ(Store().GetString("DISENGAGE_1HR", ""), "Delivered");
    // The daily bonus must still be scheduled after CancelAll, with 5 - 2 = 3 hours left.
    EXPECT_EQ(SecondsUntil(eLocalNotification::DAILY_BONUS), 3 * 3600);
    NotificationManager::Init();
    World::SendPaused(true);
    // The stored "Delivered" keeps this reminder from being scheduled again, even after a restart.
    EXPECT_EQ(SecondsUntil(eLocalNotification::DISENGAGE_1HR), std::nullopt);
}

class Sessions : public kit::PlayerTest {
protected:
    // The first Init finishes only in the next frame, so the history can't be read before that.
    void Begin() {
        PlayerSession::Init();
        RunFrame();
    }
    static std::vector<SessionData> History() {
        return FromJson<SessionListData>(Preferences::GetText("PastSessionsData")).PastSessions;
    }
};

TEST_F(Sessions, NewPlayerStartsWithAnAverageHistory) {
    int begun = 0;
    PlayerSession::Init([&] { ++begun; });
    EXPECT_EQ(begun, 0);
    RunFrame();
    EXPECT_EQ(begun, 1);
    PlayerSession::Init([&] { ++begun; });
    // With a session already running, the callback is called at once instead of a frame later.
    EXPECT_EQ(begun, 2);
    EXPECT_EQ(History().size(), 3u);
    EXPECT_EQ(History()[0].id, "1772064000000");  // midnight three days ago
    EXPECT_EQ(player.AvgDailyPlayTime, 900);
    EXPECT_EQ(PlayerSession::Instance()->AvgPlaytime(), ePlayerAvgDailyPlaytime::Medium);
    const auto often = SessionListData::GetDefaultSessionData(1500, 300).PastSessions;
    // 1500 seconds a day in sessions of 300 make five a day, so 15 in three days.
    ASSERT_EQ(often.size(), 15u);
    EXPECT_EQ(often[1].id, "1772078400000");  // four hours later
}

TEST_F(Sessions, SessionEndsAfterABreakOf15Minutes) {
    Begin();
    World::SendPaused(true);
    EXPECT_TRUE(Preferences::Has("LastSessionData"));
    // One second less than the limit continues the session, so the history stays at three. A break
    // of exactly 900 seconds ends it.
    Clock::MoveWallClock(899s);
    World::SendPaused(false);
    EXPECT_FALSE(Preferences::Has("LastSessionData"));
    EXPECT_EQ(History().size(), 3u);
    World::SendPaused(true);
    Clock::MoveWallClock(900s);
    World::SendPaused(false);
    // Gaining focus after the resume must not record the same session a second time.
    World::SendFocused(true);
    EXPECT_EQ(History().size(), 4u);
}

TEST_F(Sessions, SessionsSurviveARestartAndExpireAfterThreeDays) {
    Begin();
    Run(100);
    Restart();
    Begin();
    ASSERT_EQ(History().size(), 4u);
    EXPECT_GE(History()[3].sessionDuration, 100);
    Restart(true);
    Clock::MoveWallClock(-24h * 3650);  // all sessions are in the future now
    Begin();
    // The restart that follows is a kill, so the changes have to be saved first.
    Preferences::Save();
    Restart(true);
    Clock::MoveWallClock(24h * 4);
    Begin();
    EXPECT_EQ(History().size(), 0u);
    // With no sessions left, the average has to be 0 rather than the result of a division by zero.
    EXPECT_EQ(player.AvgSessionLength, 0);

    Preferences::SetText("PastSessionsData", "{broken");
    // The running session has to go first, so that Begin creates one that reads the broken text
    // and falls back to the three default sessions.
    PlayerSession::Instance()->Object().Destroy();
    Begin();
    EXPECT_EQ(History().size(), 3u);
    PlayerSession::Instance()->OnRefreshData();
    EXPECT_FALSE(PlayerSession::Instance());
    EXPECT_FALSE(Preferences::Has("PastSessionsData"));
}

}  // namespace
}  // namespace brisklane
