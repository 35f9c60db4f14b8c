/*
 * Builds and trims the list of past sessions from which PlayerSession computes its averages. A
 * session's id is its start as a timestamp in text form, so the id also decides when the session
 * expires.
 */
#include "game/sessions/SessionData.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Records.h"
#include "engine/scene/ReadText.h"
#include "game/utilities/Utility.h"

namespace brisklane {

using namespace engine;

namespace {

LocalTime FirstStoredDay() {
    return std::chrono::floor<std::chrono::days>(Clock::LocalNow()) -
           std::chrono::days(SessionListData::DAYS_TO_KEEP_SESSION_DATA);
}

}  // namespace

std::string SessionData::ToString() const {
    return Format("Session id: {0} and session duration in seconds: {1}", id, sessionDuration);
}

SessionListData SessionListData::GetDefaultSessionData(float playtime, float sessionLength) {
    // A playtime of 3600 with sessions of 1200 gives 3 sessions a day. Without a session length,
    // it is one a day.
    const int aDay = sessionLength > 0 ? static_cast<int>(std::clamp(playtime / sessionLength, 1.0f, 1000.0f)) : 1;
    SessionListData history;
    LocalTime moment = FirstStoredDay();
    for (int session = 0; session < DAYS_TO_KEEP_SESSION_DATA * aDay; ++session) {
        history.PastSessions.push_back({ToText(Util::ConvertToTimestamp(moment)), sessionLength});
        // Whole hours, rounded down: 5 sessions a day are 4 hours apart. Therefore the last one
        // still lies before today.
        moment += std::chrono::hours(24 / aDay);
    }
    return history;
}

void SessionListData::ForgetOldSessions() {
    const double oldest = Util::ConvertToTimestamp(FirstStoredDay());
    const double now = Util::ConvertToTimestamp(Clock::LocalNow());
    std::erase_if(PastSessions, [oldest, now](SessionData& session) {
        try {
            const double start = ReadNumber(session.id);
            // Such a start can occur after the clock has been set back. The session is kept and
            // counts from now.
            if (start > now) session.id = ToText(now);  // otherwise it would never expire
            return start < oldest;
        } catch (const FormatException&) {
            // An id that isn't a number has no age, so the session is dropped.
            return true;
        }
    });
}

}  // namespace brisklane

// PlayerSession stores both types in Preferences as JSON.
RECORD_JSON(brisklane::SessionData)
RECORD_JSON(brisklane::SessionListData)
