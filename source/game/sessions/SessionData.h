#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

namespace brisklane {

// A session. Its id is its start: milliseconds since 1970 in local time, in decimal.
struct SessionData {
    std::string id;
    float sessionDuration = 0;  // seconds

    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(SessionData, (), (id, sessionDuration))

// The sessions of the last days, oldest first.
struct SessionListData {
    static constexpr int DAYS_TO_KEEP_SESSION_DATA = 3;

    std::vector<SessionData> PastSessions;

    // Returns the sessions that a player with these averages (in seconds) would have.
    static SessionListData GetDefaultSessionData(float playtime, float sessionLength);
    void ForgetOldSessions();
};
BOOST_DESCRIBE_STRUCT(SessionListData, (), (PastSessions))

}  // namespace brisklane
