// The clock of the tournament and the league.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "foundation/network/NetworkConnectionListener.h"

namespace brisklane {

// The backend's contests end by the backend's clock. This is what the device's shows then, however wrong it is.
inline engine::DateTime ToDevice(engine::DateTime backends) {
    backends.at = NetworkConnectionListener::Instance().ServerTime().ToDevice(backends.at);
    return backends;
}

inline bool IsOver(const engine::DateTime& end) { return end.at <= engine::Clock::UtcNow(); }

// When a contest is over for the game: then the backend has counted what was won in the last moment.
constexpr std::chrono::seconds untilSettled(10);
inline engine::DateTime Settled(engine::DateTime end) {
    end.at += untilSettled;
    return end;
}

// When stars that are posted now were won.
inline engine::Moment WonAt() { return engine::Clock::UtcNow() - std::chrono::seconds(5); }
inline bool CountsNow(const engine::DateTime& settled) { return WonAt() < settled.at - untilSettled; }
// The same moment as the backend reads it.
inline std::string ScoredAt() {
    return engine::DateTime{std::chrono::floor<std::chrono::seconds>(WonAt()), engine::DateTime::Zone::Utc}.ToText();
}

}  // namespace brisklane
