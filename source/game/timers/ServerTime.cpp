#include "game/timers/ServerTime.h"

#include "engine/scene/Describe.h"
#include "foundation/network/NetworkConnectionListener.h"

namespace brisklane {

DESCRIBE_COMPONENT(ServerTime);

using Milliseconds = std::chrono::duration<double, std::milli>;

Moment ServerTime::GetServerUTCTime() {
    const ServerTime* clock = Instance().Get();
    return clock ? clock->serverUTCTime + ToTicks(Clock::GameTime() - clock->basedAt) : Clock::UtcNow();
}

void ServerTime::TimeStampServer(double milliseconds) {
    Base(Moment(ToTicks(Milliseconds(milliseconds))));
    serverTimeReady = true;
}

LocalMoment ServerTime::TimeStampToLocalTime(double milliseconds) {
    return Clock::ToLocal(Moment(ToTicks(Milliseconds(milliseconds))));
}

void ServerTime::Base(Moment moment) {
    serverUTCTime = moment;
    basedAt = Clock::GameTime();
}

void ServerTime::Initialize() {
    Base(Clock::UtcNow());
    NetworkConnectionListener::Instance().InternetChecked.Add(this, &ServerTime::TakeServerTime);
}

void ServerTime::TakeServerTime(int) {
    const std::optional<Moment> now = NetworkConnectionListener::Instance().ServerTime().Now();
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
