/*
 * Stores a moment together with the game time at which it was set, and adds the game time that has
 * passed since. `Initialize` begins with the device's clock, until a connection check provides a
 * server's time. Losing the ready flag doesn't stop the clock: it only lets the next check set it
 * again.
 */
#include "game/timers/ServerTime.h"

#include "engine/scene/Describe.h"
#include "foundation/network/NetworkConnectionListener.h"

namespace brisklane {

DESCRIBE_COMPONENT(ServerTime);

using Milliseconds = std::chrono::duration<double, std::milli>;

UtcTime ServerTime::GetServerUTCTime() {
    const ServerTime* clock = Instance().Get();
    return clock ? clock->serverUTCTime + ToTicks(Clock::GameTime() - clock->setAt) : Clock::UtcNow();
}

void ServerTime::TimeStampServer(double milliseconds) {
    SetTime(UtcTime(ToTicks(Milliseconds(milliseconds))));
    serverTimeReady = true;
}

LocalTime ServerTime::TimeStampToLocalTime(double milliseconds) {
    return Clock::ToLocal(UtcTime(ToTicks(Milliseconds(milliseconds))));
}

void ServerTime::SetTime(UtcTime moment) {
    serverUTCTime = moment;
    // Must change together with `serverUTCTime`, or the time passed before this call would be
    // added again.
    setAt = Clock::GameTime();
}

void ServerTime::Initialize() {
    SetTime(Clock::UtcNow());
    NetworkConnectionListener::Instance().InternetChecked.Add(this, &ServerTime::UseConnectionCheckTime);
}

void ServerTime::UseConnectionCheckTime(int) {
    const std::optional<UtcTime> now = NetworkConnectionListener::Instance().ServerTime().Now();
    if (now && !serverTimeReady) TimeStampServer(Milliseconds(now->time_since_epoch()).count());
}

void ServerTime::AppFocused(bool focused) {
    if (focused) MaximizeApp();
}

DateTime ToDevice(DateTime backends) {
    backends.at = NetworkConnectionListener::Instance().ServerTime().ToDevice(backends.at);
    return backends;
}

}  // namespace brisklane
