#pragma once

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// The game's reference clock: the device's time when it woke, plus the game time since. The player can't move it by
// setting the device's clock. While there is none, the device's clock answers.
class ServerTime : public SceneSingleton<ServerTime> {
public:
    static LocalMoment GetServerTime() { return Clock::ToLocal(GetServerUTCTime()); }
    static Moment GetServerUTCTime();

    // Whether the time is a server's; until the game next leaves the foreground.
    bool IsServerTimeReady() const { return serverTimeReady; }
    // Milliseconds since 1970 in universal time.
    void TimeStampServer(double milliseconds);
    static LocalMoment TimeStampToLocalTime(double milliseconds);
    void FetchServerTime() { serverTimeReady = false; }
    void MaximizeApp() { serverTimeReady = false; }

    void AppFocused(bool focused) override;

private:
    void Initialize() override;
    void Base(Moment moment);
    // From the last answer of the server that is asked whether the internet can be reached.
    void TakeServerTime(int);

    Moment serverUTCTime;
    double basedAt = 0;  // game time
    bool serverTimeReady = false;
};
BOOST_DESCRIBE_STRUCT(ServerTime, (Component), ())

// What the backend tells a time for happens by the backend's clock: the end of a contest, the next request for lives.
// This is what the device's clock shows then, however wrong it is.
DateTime ToDevice(DateTime backends);

}  // namespace brisklane
