#pragma once

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// The game's reference clock. It starts with the time of the server or the device, and then follows game time. So
// players can't change it by setting the device's clock. Without an instance, the device's clock is used.
class ServerTime : public SceneSingleton<ServerTime> {
public:
    static LocalTime GetServerTime() { return Clock::ToLocal(GetServerUTCTime()); }
    static UtcTime GetServerUTCTime();

    // True if the time comes from a server. False again when the game returns to the foreground.
    bool IsServerTimeReady() const { return serverTimeReady; }
    // Sets the clock to a server's time, in milliseconds since 1970 (UTC).
    void TimeStampServer(double milliseconds);
    static LocalTime TimeStampToLocalTime(double milliseconds);
    void FetchServerTime() { serverTimeReady = false; }
    void MaximizeApp() { serverTimeReady = false; }

    void AppFocused(bool focused) override;

private:
    void Initialize() override;
    void SetTime(UtcTime moment);
    // Uses the last reply of the server that checks the internet connection.
    void UseConnectionCheckTime(int);

    UtcTime serverUTCTime;
    double setAt = 0;  // game time
    bool serverTimeReady = false;
};
BOOST_DESCRIBE_STRUCT(ServerTime, (Component), ())

// Converts a time from the backend, such as the end of a contest, to the device's clock, which may be wrong.
DateTime ToDevice(DateTime backends);

}  // namespace brisklane
