/*
 * Keeps a history of play sessions in Preferences and derives from it how much the player plays
 * per day and per session. Pause writes the current session to a record of its own. The next
 * StartSession moves that record into the history, computes the averages and then calls the
 * callback from Init. Resume either discards the record, because the session continues, or starts
 * a new session after a long break.
 */
#include "game/sessions/PlayerSession.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(PlayerSession);

namespace {

constexpr const char* lastSessionKey = "LastSessionData";
constexpr const char* pastSessionsKey = "PastSessionsData";
constexpr std::chrono::seconds longestPause{900};

// The upper limits of VeryLow, Low and Medium, in seconds.
constexpr int dailyPlaytimeRange[] = {300, 600, 1800};
constexpr int sessionLengthRange[] = {300, 600, 1200};

template <class Bucket>
Bucket BucketOf(float seconds, const int (&range)[3]) {
    // Finds the first limit that isn't below the value, so limits are inclusive: 300 is VeryLow,
    // 301 is Low, and anything above the last limit gets index 3, High. The enums must keep this
    // order.
    return static_cast<Bucket>(std::ranges::lower_bound(range, seconds) - std::begin(range));
}

template <class T>
std::optional<T> ReadPreference(const char* key) {
    const std::string text = Preferences::GetText(key);
    if (text.empty()) return std::nullopt;
    try {
        // Damaged data is logged and treated like missing data, so a session can start anyway.
        return FromJson<T>(text);
    } catch (const JsonError&) {
        LogCurrentException(key);
        return std::nullopt;
    }
}

}  // namespace

std::function<void()> PlayerSession::initCb;

void PlayerSession::Init(std::function<void()> cb) {
    // With an instance in place, `cb` runs at once and no new session starts.
    if (Instance()) {
        if (cb) cb();
        return;
    }
    // Stored before the instance is created, because StartSession takes it from there.
    initCb = std::move(cb);
    Ensure("PlayerSession");
}

void PlayerSession::StartSession() {
    const SessionListData history = UpdateHistory();
    currentSession = SessionData{ToText(Util::ConvertToTimestamp(Clock::LocalNow()))};
    ComputeAverages(history);
    // The exchange clears initCb before the call, so it runs only once, and the callback may call
    // Init itself.
    if (const auto cb = std::exchange(initCb, nullptr)) cb();
}

SessionListData PlayerSession::UpdateHistory() const {
    const std::optional<SessionData> last = ReadPreference<SessionData>(lastSessionKey);
    // Removed as soon as it is read, so that the same session can't enter the history twice.
    Preferences::Delete(lastSessionKey);
    std::optional<SessionListData> history = ReadPreference<SessionListData>(pastSessionsKey);
    const UserData& player = Player();
    // Without a history, sessions are made up from the averages in the player's profile, so the
    // new averages start near the old ones and not at zero.
    if (!history) history = SessionListData::GetDefaultSessionData(player.AvgDailyPlayTime, player.AvgSessionLength);
    if (last) history->PastSessions.push_back(*last);
    history->ForgetOldSessions();
    Preferences::SetText(pastSessionsKey, ToJson(*history));
    return *history;
}

void PlayerSession::ComputeAverages(const SessionListData& history) {
    float total = 0;
    for (const SessionData& session : history.PastSessions) total += session.sessionDuration;
    // Divides by the whole period, so days without a session lower the daily average. The length
    // is per session, and `max` avoids a division by zero.
    const float daily = total / SessionListData::DAYS_TO_KEEP_SESSION_DATA;
    const float length = total / static_cast<float>(std::max<std::size_t>(1, history.PastSessions.size()));
    avgPlaytime = BucketOf<ePlayerAvgDailyPlaytime>(daily, dailyPlaytimeRange);
    avgSessionLen = BucketOf<ePlayerAvgSessionLength>(length, sessionLengthRange);
    Player().UpdatePlayerAtrribute(length, daily);
}

void PlayerSession::SetPaused(bool on) {
    paused = on;
    on ? Pause() : Resume();
}

// Uses the running time of the process as the duration of the session.
void PlayerSession::Pause() {
    if (currentSession) currentSession->sessionDuration = static_cast<float>(Clock::RealTime());
    // If the process ends during the pause, this record is what the next UpdateHistory adds. An
    // empty text is read as no session.
    Preferences::SetText(lastSessionKey, currentSession ? ToJson(*currentSession) : "");
    pauseTime = Clock::UtcNow();
}

void PlayerSession::Resume() {
    if (Clock::UtcNow() - pauseTime >= longestPause) {
        // A callback that is still waiting isn't called for a session that begins after a break.
        initCb = nullptr;
        StartSession();
    } else if (currentSession) {
        Preferences::Delete(lastSessionKey);  // the session continues
    }
}

void PlayerSession::OnRefreshData() {
    // Without these records, the next session starts from a default history.
    Preferences::Delete(lastSessionKey);
    Preferences::Delete(pastSessionsKey);
    Object().Destroy();
}

// Resume may come before the first Pause, for example when the app gains focus, and must not take
// that for a long break.
void PlayerSession::Initialize() { pauseTime = Clock::UtcNow(); }

}  // namespace brisklane
