// The clock of the tournament and the league.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/timers/ServerTime.h"

namespace brisklane {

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
