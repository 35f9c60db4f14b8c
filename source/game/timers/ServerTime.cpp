#include "game/timers/ServerTime.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(ServerTime);

namespace {

Ticks ToTicks(double milliseconds) {
    return std::chrono::duration_cast<Ticks>(std::chrono::duration<double, std::milli>(milliseconds));
}

}  // namespace

Moment ServerTime::GetServerUTCTime() {
    const ServerTime* clock = Instance().Get();
    return clock ? clock->serverUTCTime + ToTicks(1000 * (Clock::GameTime() - clock->basedAt)) : Clock::UtcNow();
}

void ServerTime::TimeStampServer(double milliseconds) {
    Base(Moment(ToTicks(milliseconds)));
    serverTimeReady = true;
}

LocalMoment ServerTime::TimeStampToLocalTime(double milliseconds) {
    return Clock::ToLocal(Moment(ToTicks(milliseconds)));
}

void ServerTime::Base(Moment moment) {
    serverUTCTime = moment;
    basedAt = Clock::GameTime();
}

void ServerTime::Initialize() { Base(Clock::UtcNow()); }

void ServerTime::AppFocused(bool focused) {
    if (focused) serverTimeReady = false;
}

}  // namespace brisklane
